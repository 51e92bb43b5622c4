#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/level.h"
#include "api/notify.h"
#include "api/plat.h"
#include "api/plat_net.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "api/server_clock.h"
#include "api/shop.h"
#include "api/storage_keys.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "engine/tween.h"
#include "features/shop/messages.h"
#include "features/shop/shop_events.h"
#include "features/shop/shop_parts.h"
#include "protocol/PlatData/shop.msg.h"
#include "ui/panels/panel_transitions.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/widgets/time_left_update.h"

using Define::C_Common::GoodsID::ShopTreasure;

static constexpr auto kFlyingKey = "FlyingKey";

static int Keys() { return GameApp::Interface().GetModel<IGoodsModel>()->GetNormalPropNum(ShopTreasure); }

void ShopChest::OnInit() {
  AbstractMonoController::OnInit();
  ChestTip->SetActive(false);
  ChestOpen->Show(false);
  ShowOffer();
  ShowKeys();
}

// If another page has interrupted the opening, closes the chest. Check() then opens it again.
void ShopChest::OnEnable() {
  NewPlayerTip->SetActive(false);
  if (Node* const key = node->Find(kFlyingKey)) key->Destroy();
  if (isOpening_ && !reward_) Close();
  Check(Then::Nothing);
}

void ShopChest::OnListenButton() {
  BtnChest->Click([this] {
    ChestTip->SetActive(!ChestTip->ActiveSelf());
    NewPlayerTip->SetActive(false);
  });
}

void ShopChest::OnListenEvent() {
  // If the reply to the opening is lost, shows the closed chest and the cached number of keys again.
  reward_.lost = [this] { Close(); };
  Listen<RspGetAllPropInfoEvent>([this](const RspGetAllPropInfoEvent&) { ShowKeys(); });
  Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent&) { HideOffer(); });
  Listen<NotiffyOpenTreasureBox>([this](const NotiffyOpenTreasureBox& event) {
    reward_.End();
    if (!event.info->reward) return Close();
    GetSystem<INotifySystem>()->GetAwardByReward(event.info->reward, [self = Ref(this)] {
      if (!self) return;
      self->Close();
      self->Check(Then::Nothing);
    });
  });
}

// Shows the player's keys, but not the last one, which flies to its place in Open(). During the opening animation, the
// display doesn't change.
void ShopChest::ShowKeys() {
  if (isOpening_) return;
  const int keys = Keys();
  for (int i = 0; i < kKeys; ++i) Key[i]->Show(i < std::min(keys, kKeys - 1));
  AlmostFull->SetActive(keys == kKeys - 1);
  if (keys >= kKeys) HideOffer();
}

// --- The fourth key ---

void ShopChest::Check(Then then) {
  payBackWaits_ |= then == Then::PayBack;
  if (isOpening_) return;
  if (Keys() >= kKeys) {
    LogInfo("宝箱满了 打开宝箱");
    isOpening_ = true;
    StartRoutine(Open());
  } else if (std::exchange(payBackWaits_, false)) {
    GetSystem<IPopUISystem>()->PopSceneUI(PopScene::ShopPayBack);
  }
}

Task<> ShopChest::Open() {
  constexpr double kPause = 0.5, kShowTime = 2, kLightTime = 1, kOpenTime = 1;
  constexpr float kEntryTime = 0.4F, kFlightTime = 0.5F, kKeyScale = 2;
  // Makes other pop-ups wait until the chest's reward is shown. The first purchase also brings a new VIP tier, whose
  // pop-up would cover the chest.
  const QueuedPopUp mine(PopUpPriority::Award, *this);
  Image& last = *Key[kKeys - 1];
  co_await Seconds(kPause);
  const Ref<Node> key = last.node->Copy(node);
  key->name = kFlyingKey;
  key->anchorMin = key->anchorMax = {0.5F, 0.5F};
  key->SetSize(last.node->Size());
  const Rect place = last.node->WorldRect();
  key->SetPosition({place.Center().x, place.Top() + place.height, 0});
  key->scale = {0, 0, 1};
  key->SetActive(true);
  ScaleTo(*key, kKeyScale, kEntryTime)->SetEase(Ease::OutBack);
  co_await Seconds(kShowTime);
  ScaleTo(*key, 1, kFlightTime);
  MoveTo(*key, place.Center(), kFlightTime)->SetEase(Ease::InQuad);
  co_await Seconds(kFlightTime + kPause);
  if (key) key->Destroy();
  last.Show(true);
  PunchScale(*last.node, {0.3F, 0.3F, 0}, float(kLightTime));
  co_await Seconds(kLightTime);
  ShowChest(true);
  co_await Seconds(kOpenTime);
  ShowChest(false);
  if (Keys() < kKeys) co_return Close();  // a late reply from before the store was closed has used the keys
  reward_.Begin();
  ReqOpenStoreChest();
  co_await Until([this] { return !reward_; });
}

void ShopChest::ShowChest(bool isOpen) {
  ChestOpen->Show(isOpen);
  ChestClosed->Show(!isOpen);
}
void ShopChest::Close() {
  isOpening_ = false;
  ShowChest(false);
  ShowKeys();
}

// --- The offer for new players ---

void ShopChest::ShowOffer() {
  const auto storeData = GetModel<IPlatModel>()->Section<PlatEvent::UserStoreDataE>();
  const std::int64_t end = storeData ? *storeData->chestLimitMill / 1000 : 0;
  const bool runs = end > GetSystem<IServerClock>()->GetServerTime();
  NewPlayer->SetActive(runs);
  if (!runs) return;
  StartRoutine(ShowTip());
  lNewPlayer->node->GetOrAdd<TimeLeftUpdate>()->InitData(
      end, [this](const std::string& text, std::chrono::seconds) { lNewPlayer->SetText(text); },
      [this] {
        NewPlayer->SetActive(false);
        GetNet<IPlatNet>()->ReqGetPlatInfo();
      });
}

void ShopChest::HideOffer() {
  NewPlayer->SetActive(false);
  NewPlayerTip->SetActive(false);
}

// Shows the bubble that explains the offer, once a day: the lobby deletes the saved text each day.
Task<> ShopChest::ShowTip() {
  constexpr double kEntryTime = 1, kStayTime = 5;
  constexpr float kGrowTime = 0.4F;
  const std::string key(Define::S_UIThemeUser::ShopNewPlayerTip);
  if (!Preferences::GetText(key).empty()) co_return;
  Preferences::SetText(key, "show");
  co_await Seconds(kEntryTime);
  if (!NewPlayer->ActiveSelf()) co_return;
  NewPlayerTip->SetActive(true);
  NewPlayerTip->scale = {};
  ScaleTo(*NewPlayerTip, 1, kGrowTime)->SetEase(Ease::OutBack);
  co_await Seconds(kStayTime);
  FadeOut(*NewPlayerTip);
}
