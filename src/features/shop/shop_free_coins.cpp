#include "api/plat_config.h"
#include "api/server_clock.h"
#include "api/shop.h"
#include "base/texts.h"
#include "engine/tween.h"
#include "features/shop/messages.h"
#include "features/shop/shop_events.h"
#include "features/shop/shop_parts.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "ui/coins/coins.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/ui_collect_coin.h"

using PlatEvent::RewardInfo, PlatEvent::StoreFreeCoinInfo;

static msg::Sub<StoreFreeCoinInfo> FreeCoins() {
  const auto storeInfo = GameApp::Interface().GetModel<IPlatConfig>()->Section<PlatEvent::StoreInfo>();
  const auto info = storeInfo ? storeInfo->storeFreeCoinInfo : nullptr;
  return info ? info : msg::Sub<StoreFreeCoinInfo>(StoreFreeCoinInfo());
}

int ShopFreeCoins::UnclaimedCoins() {
  const auto free = FreeCoins();
  return free->coin > 0 && free->canCollectTime <= GameApp::Interface().GetSystem<IServerClock>()->GetServerMillTime();
}

void ShopFreeCoins::OnInit() {
  AbstractMonoController::OnInit();
  ShowState();
  ::Every(*this, 1, [this] { ShowState(); });
}

void ShopFreeCoins::OnListenButton() {
  BtnFree->Click([this] {
    if (!isFlying_ && free_.Begin()) ReqCollectStoreFreeCoin();
  });
}

void ShopFreeCoins::OnListenEvent() {
  Listen<RspCollectStoreFreeCoinEvent>([this](const RspCollectStoreFreeCoinEvent& event) {
    const bool isAwaited = free_.End();
    // Runs independently of this page, as the player may switch to another page before the coins have flown.
    if (!isFlying_) Collect(event.info, isAwaited).Detach();
  });
  Listen<RspGetStoreInfoEvent>([this](const RspGetStoreInfoEvent&) { ShowState(); });
}

void ShopFreeCoins::ShowState() {
  if (isFlying_) return;
  const auto free = FreeCoins();
  const std::int64_t millis = free->canCollectTime - GetSystem<IServerClock>()->GetServerMillTime();
  const std::int64_t left = millis / 1000;
  const bool isReady = millis <= 0;
  BtnFree->SetInteractable(isReady && !free_);
  FreeCoin->Show(isReady);
  FreeCoin->SetText(Coins::TransGoldValue(free->coin, 3));
  FreeTime->SetText(isReady ? "COLLECT" : FormatText("{0:00}:{1:00}:{2:00}", left / 3600, left / 60 % 60, left % 60));
}

Task<> ShopFreeCoins::Collect(msg::Sub<StoreFreeCoinInfo> next, bool isAwaited) {
  constexpr double kOpenTime = 0.7;
  const bool isNew = isAwaited || next->canCollectTime != FreeCoins()->canCollectTime;
  // The coins collected now; the reply only has the amount of the next free coins.
  const std::int64_t coins = FreeCoins()->coin;
  FreeCoins()->canCollectTime = *next->canCollectTime, FreeCoins()->coin = *next->coin;
  if (!isNew) co_return ShowState();
  isFlying_ = true;
  BtnFree->SetInteractable(false);
  PunchScale(*FreeGift->node, {0.3F, 0.3F, 0}, float(kOpenTime));
  co_await Seconds(kOpenTime);
  if (Destroyed()) co_return void(UnseenRewards::ShowIfPageClosed("UILobbyShop", RewardInfo{.coin = coins}));
  Coins::ShowCoinFlyAnimation({.parent = node, .startTrans = FreeGift->node, .coins = coins}, *node,
                              [self = Ref(this)] {
                                if (!self) return;
                                self->isFlying_ = false;
                                self->ShowState();
                              });
}
