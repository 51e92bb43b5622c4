#include "api/connection.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/level.h"
#include "api/notify.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/server_clock.h"
#include "engine/log.h"
#include "features/shop/ex_shop_item.h"
#include "features/shop/messages.h"
#include "features/shop/shop_events.h"
#include "features/shop/shop_parts.h"
#include "framework/ui_kit.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "ui/widgets/time_txt_countdown.h"

using namespace PlatEvent;

static constexpr int kPoints = Define::C_Common::GoodsID::ExchangeCoin;

static msg::Sub<UserStoreDataE> StoreData() {
  const auto storeData = GameApp::Interface().GetModel<IPlatModel>()->Section<UserStoreDataE>();
  return storeData ? storeData : msg::Sub<UserStoreDataE>(UserStoreDataE());
}

void ShopExchange::OnInit() {
  AbstractMonoController::OnInit();
  ExchangeTip->SetActive(false);
  OfferList->content = Offers.Get();
  Build(false);
  CountDown(0);
}

void ShopExchange::OnListenButton() {
  BtnExchangeTip->Click([this] { ExchangeTip->SetActive(!ExchangeTip->ActiveSelf()); });
}

void ShopExchange::OnListenEvent() {
  Listen<NotiffyUpdateShopExchangeInfo>([this](const NotiffyUpdateShopExchangeInfo& event) {
    if (!event.info->data) return;
    StoreData()->refreshTime = *event.info->data->refreshTime;
    StoreData()->ownLimitNum = event.info->data->ownLimitNum;
    // Waits at least this many seconds before the next request, even if `refreshTime` is over already.
    constexpr std::int64_t kPause = 10;
    CountDown(kPause);
    Build(true);
  });
  Listen<NotiffyExchangePoint>([this](const NotiffyExchangePoint& event) {
    UIKit::ClosePanel("UIExchangePop");
    if (!event.info->reward) return Build(true);
    GetSystem<INotifySystem>()->GetAwardByReward(event.info->reward, [self = Ref(this)] {
      if (self) self->Build(true);
    });
  });
  Listen<NotiffyUpdateRewardInfo>([this](const NotiffyUpdateRewardInfo& event) {
    if (std::ranges::count(event.info->rewardGoods, kPoints, [](const auto& goods) { return *goods->id; }) > 0)
      Build(true);
  });
  Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { Build(false); });
}

void ShopExchange::Build(bool animated) {
  constexpr float kRowHeight = 365, kFirstRowY = -195;
  lPoints->SetText(std::to_string(GetModel<IGoodsModel>()->GetNormalPropNum(kPoints)));
  for (const auto& row : std::exchange(rows_, {}))
    if (row) row->node->Destroy();
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  if (!cfg) return;
  const auto store = StoreData();
  const auto& left = store->ownLimitNum;
  for (std::size_t i = 0; i < cfg->exchangeCfg.size(); ++i) {
    const Ref<EXShopItem> row = mResLoader->Instantiate<EXShopItem>("EXShopItem", Offers.Get());
    if (!row) return;
    CardColumns::Place(*row->node, int(i % 2), kFirstRowY - kRowHeight * float(i / 2));
    row->InitGoods(cfg->exchangeCfg[i], i < left.size() ? left[i] : *cfg->exchangeCfg[i]->limitNum);
    rows_.push_back(row);
  }
  Offers->SetSize({CardColumns::kWidth, kRowHeight * float((rows_.size() + 1) / 2) + 20});
  if (animated) PlayAnim();
}

void ShopExchange::PlayAnim() { StartRoutine(CardColumns::Perform(rows_)); }

// Counts down to the time when the daily limits are reset, then requests the new data. Waits for at least `pause`
// seconds.
void ShopExchange::CountDown(std::int64_t pause) {
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  auto* const clock = lRefresh->node->GetOrAdd<TimeTxtCountdown>();
  clock->countdownTime = std::max(*StoreData()->refreshTime + 1, now + pause);
  clock->callback = [] {
    LogInfo("刷新商城 数据");
    ReqRefreshExchangeData();
  };
  clock->UpdateDay();
}
