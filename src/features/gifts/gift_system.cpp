#include "features/gifts/gift_system.h"

#include "api/level.h"
#include "api/lifecycle.h"
#include "api/lobby_changes.h"
#include "api/lobby_model.h"
#include "api/lobby_modules.h"
#include "api/notify.h"
#include "api/panels/features.h"
#include "api/payments.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/plat_system.h"
#include "api/pop_scene.h"
#include "api/purchase_scenes.h"
#include "api/server_clock.h"
#include "api/shop.h"
#include "api/sign_in.h"
#include "api/storage.h"
#include "api/treasure.h"
#include "engine/log.h"
#include "engine/random.h"
#include "features/gifts/gift_data.h"
#include "features/gifts/gift_events.h"
#include "features/gifts/gift_model.h"
#include "features/gifts/messages.h"
#include "features/gifts/month_cards.h"
#include "features/gifts/panel_ids.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "ui/panels/layer_manager.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;
namespace ZFSceneID = Define::C_Report::ZFSceneID;

namespace {

constexpr auto kStorageKey = "PopUILimitSave";

std::int64_t Now() { return GameApp::Interface().GetSystem<IServerClock>()->GetServerMillTime(); }

// Returns when the current limited gift began, in milliseconds; 0: none is running.
std::int64_t LimitGiftStart() {
  const auto offer = GiftModel::Instance().LimitGiftInfo;
  const auto cfg = GameApp::Interface().GetModel<IPlatConfig>()->LimitGiftCfg();
  return offer && offer->deadLine != -1 && cfg ? offer->deadLine - cfg->deadLineCfg : 0;
}

LimitGiftTimes LoadTimes() {
  const GameApp& game = GameApp::Interface();
  const auto saved = game.GetSystem<IStorageSystem>()->GetDataByIdOr<std::optional<LimitGiftTimes::Saved>>(kStorageKey);
  const bool isOfToday = saved && !game.GetSystem<IPlatSystem>()->CheckIsDiffDay(saved->time, Now() / 1000, true);
  return isOfToday ? LimitGiftTimes(*saved) : LimitGiftTimes();
}

}  // namespace

void GiftSystem::OnInit() {
  Lifecycle::At(LifecycleEvent::PlayerChanged, *this, [this] {
    GiftModel::Instance().MonthCardInfo = nullptr;
    GiftModel::Instance().NormalGiftInfo = nullptr;
    EndLimitGift();
  });
  Lifecycle::At(LifecycleEvent::Login, *this, [this] {
    GetSystem<IPayments>()->RegisterOneTimeProducts(ItemSceneID::FGift, [this](const ProductInfo&) {
      const auto first = GetModel<IShopModel>()->FirstGiftDollar();
      return IPayments::OneTimeProduct{.thing = 1, .isHis = first && first->pur == 1};
    });
    // For a month card, the server sends only goods. Adds the card's privileges to the award that the player sees.
    GetSystem<IPayments>()->ShowPurchasesOf(ItemSceneID::MonthCard, [this](const auto& result) {
      const Ref<INotifySystem> notices = GetSystem<INotifySystem>();
      auto reward = result->rewardInfo ? msg::Clone(*result->rewardInfo) : msg::Sub<RewardInfo>(RewardInfo());
      for (const auto& privilege : MonthCards::Privileges())
        reward->rewardGoods.push_back(Pro_GoodsInfo{.type = *privilege->type, .num = *privilege->num});
      notices->GetAwardByReward(reward,
                                [this] { GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Shop, {}); });
    });
    GetSystem<IPayments>()->RegisterOneTimeProducts(
        ItemSceneID::LimitGift, [](const ProductInfo&) { return IPayments::OneTimeProduct{.thing = 1}; });
  });
  constexpr int kPause = 5;  // seconds between two checks whether an offer or a month card has expired
  constexpr int kLogin = 2;
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::MonthCard, *this, ReqGetUserMonthCardInfo);
  Lifecycle::At(LifecycleEvent::Platform, PlatformOrder::RegularGift, *this, [] { ReqGetRGPackInfo(kLogin); });
  Lifecycle::Every(kPause, SecondOrder::MonthCard, *this, [this] { CheckMonthCardChange(); });
  Lifecycle::Every(kPause, SecondOrder::LimitGift, *this, [this] { CheckShowLimitGiftChange(); });
  // After an app restart, the game requests the limited offer that was running before. If the server sends a new offer
  // instead, the game doesn't show it.
  Listen<RspGetLimitedTimePackEvent>([this](const RspGetLimitedTimePackEvent&) {
    if (std::exchange(asksAgain_, false) && !LoadTimes().IsLast(LimitGiftStart())) EndLimitGift();
  });
  Listen<GetFGiftEvent>([this](const GetFGiftEvent& event) {
    const bool isOffered = event.msg && event.msg->pur != 1;
    // When the offer ends, requests the lobby's banners again, as one of them shows this offer.
    if (std::exchange(isFirstOffered_, isOffered) && !isOffered) GetNet<IPlatNet>()->ReqAdvertisement();
  });
  // Any purchase ends the offer for the first purchase. Buying a limited pack also ends the limited offer.
  Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent& event) {
    if (isFirstOffered_) GetNet<IPlatNet>()->ReqFristGift();
    if (GetSystem<IShopSystem>()->JudgeItemSceneID(event.msg->itemId) != ItemSceneID::LimitGift) return;
    SaveToLocal_LimitGift(PopScene::None, What::Bought);
    EndLimitGift();
  });
}

// --- Pop-ups ---

bool GiftSystem::ShowNormalGift(PopScene at) {
  if (!CheckShowNormalGift()) return false;
  OpenUINormalGift(ZFSceneID::HallNormalGift, at);
  return true;
}
bool GiftSystem::ShowLimitGift(PopScene at) {
  if (!CheckShowLimitGift(at)) return false;
  OpenUILimitGift(ZFSceneID::HallLimitGift, at);
  return true;
}

msg::Sub<BrokenPackGear> GiftSystem::GetBrokenPackCfg() {
  const Ref<IPlatConfig> config = GameApp::Interface().GetModel<IPlatConfig>();
  const auto cfg = config->PlatCfg()->brokenPackCfg;
  const auto userPacks = GameApp::Interface().GetModel<IPlatModel>()->Section<UserBrokenPackInfo>();
  if (cfg && userPacks)
    for (const auto& gear : cfg->brokenPackGear)
      if (gear->gear == userPacks->brokenGear) return gear;
  return {};
}

// Offers a rescue pack to players without coins. Some players who have never bought anything get the pack for the first
// purchase instead.
bool GiftSystem::JudgeBrokeGift() {
  if (!GetBrokenPackCfg()) return false;
  const Ref<IPlatModel> plat = GetModel<IPlatModel>();
  const auto first = GetModel<IShopModel>()->FirstGiftDollar();
  const bool isForHim =
      plat->UserInfo()->level < GetModel<IPlatConfig>()->PlatCfg()->breakIceLv || (first && first->pur == 1);
  return isForHim && GetModel<IQHModel>()->GetBrokeGiftCfg().bDKShow && LayerManager::OpenPanel(LayerID::UIBrokeGift);
}

bool GiftSystem::JudgeMonthCard(PopScene popScene) {
  const bool isFirstReturn = popScene == PopScene::BackToLobby && GetModel<ILobbyModel>()->BackToLobbyTimes == 1;
  return (popScene == PopScene::Login || isFirstReturn) && MonthCards::HasAward() &&
         OpenUIMonthCard(ZFSceneID::HallMonthCard, popScene);
}

// --- The regular gift, for players who have bought something ---

bool GiftSystem::CheckShowNormalGift() {
  const Ref<IPlatConfig> config = GetModel<IPlatConfig>();
  const auto user = GetModel<IPlatModel>()->UserInfo();
  if (!user || !config->PlatCfg() || user->level < config->PlatCfg()->breakIceLv) return false;
  return !(user->userRGPackInfo && user->userRGPackInfo->hide != 0) && !GetSystem<IPlatSystem>()->IsUnPay();
}

void GiftSystem::SetShowNormalGift() {
  const bool show = CheckShowNormalGift();
  if (std::exchange(isShowNormalGift_, show) != show) SendEvent(ShowNormalGiftChangeEvent{});
}

// Returns the number of the gift's current look, which changes every three days.
int GiftSystem::GetNormalGiftStyle() {
  constexpr int kWinter = 3;
  const GameApp& game = GameApp::Interface();
  if (game.GetSystem<IPlatSystem>()->CheckShowSpecialActive(int(EnumSpecialActive::ChrisGift))) return kWinter;
  return game.GetSystem<ISignedSystem>()->CreateDays() / 3 % 2 + 1;
}
std::string GiftSystem::GetNormalGiftIconPath() {
  constexpr std::string_view kIcons[] = {"15", "15_1", "15_2"};
  return std::string(kIcons[GetNormalGiftStyle() - 1]);
}

void GiftSystem::OpenUINormalGift(int zfSceneID, PopScene popScene) {
  LayerManager::OpenPanel(LayerID::UINormalGift, UINormalGiftData{.zfSceneID = zfSceneID, .popScene = popScene});
}

// --- The limited gift ---

bool GiftSystem::CheckShowLimitGift(PopScene popScene) {
  const auto cfg = GetModel<IPlatConfig>()->LimitGiftCfg();
  const auto pauses = GetModel<IQHModel>()->GetLimitGiftCfg();
  const auto user = GetModel<IPlatModel>()->UserInfo();
  if (!cfg || !pauses || !user || cfg->ejectLVCfg == -1 || user->level < cfg->ejectLVCfg) return false;
  const bool isUnlucky = user->level > pauses->LobbyLvLimit || Random::Int(0, 100) >= pauses->LobbyMult;
  if (popScene == PopScene::BackToLobby && isUnlucky) return false;
  return LoadTimes().MayShow(popScene, *pauses, cfg->deadLineCfg, Now(), GetModel<IGiftModel>()->IsShowLimitGift());
}

void GiftSystem::SaveToLocal_LimitGift(PopScene popScene, What what) {
  LimitGiftTimes times = LoadTimes();
  what == What::Bought ? times.MarkBought(LimitGiftStart()) : times.MarkSeen(popScene, LimitGiftStart());
  GameApp::Interface().GetSystem<IStorageSystem>()->SetDataById(kStorageKey, times.ToSave(Now() / 1000));
}
void GiftSystem::EndLimitGift() {
  GiftModel::Instance().LimitGiftInfo = nullptr;
  GetModel<IGiftModel>()->IsShowLimitGift(false);
}

// After a restart, requests an offer that is still running. The player keeps the pack that was picked before.
void GiftSystem::LoadLocalValue() {
  constexpr int kAtLogin = 1, kMiddlePack = 1;
  constexpr PopScene kMoments[] = {PopScene::Login, PopScene::BackToLobby, PopScene::Bankruptcy};
  const auto cfg = GetModel<IPlatConfig>()->LimitGiftCfg();
  asksAgain_ = cfg && LoadTimes().IsRunning(cfg->deadLineCfg, Now()) &&
               std::ranges::any_of(kMoments, [this](PopScene moment) { return CheckShowLimitGift(moment); });
  if (asksAgain_) ReqGetLimitedTimePack(kAtLogin, kMiddlePack);
}

void GiftSystem::CheckShowLimitGiftChange() {
  const auto offer = GiftModel::Instance().LimitGiftInfo;
  const auto cfg = GetModel<IPlatConfig>()->LimitGiftCfg();
  const auto user = GetModel<IPlatModel>()->UserInfo();
  if (!offer || !cfg || !user || cfg->ejectLVCfg == -1 || user->level < cfg->ejectLVCfg) return;
  GetModel<IGiftModel>()->IsShowLimitGift(offer->deadLine == -1 || Now() < offer->deadLine);
}

void GiftSystem::OpenUILimitGift(int zfSceneID, PopScene popScene) {
  LayerManager::OpenPanel(LayerID::UILimitGift, UILimitGiftData{.zfSceneID = zfSceneID, .popScene = popScene});
}

// --- The month cards ---

void GiftSystem::SetMonthCard() {
  hadMonthCard_ = GetModel<IGiftModel>()->HasMonthCard();
  SendEvent(MonthCardChangeEvent{});
}

void GiftSystem::CheckMonthCardChange() {
  if (GetModel<IGiftModel>()->HasMonthCard() != hadMonthCard_) SetMonthCard();
}

void GiftSystem::CheckMonthCardRed() {
  // The button's position beside the reels; lower numbers come first.
  constexpr int kToCollectPlace = 101, kCollectedPlace = 1001, kNoCardPlace = 2;
  const bool waits = MonthCards::HasAward();
  const int place = waits ? kToCollectPlace : GetModel<IGiftModel>()->HasMonthCard() ? kCollectedPlace : kNoCardPlace;
  SendEvent(
      NotiffyThemeGameToolOrderChangeEvent{.type = Define::C_UILobby::LobbyBtnIDEnum::MonthCard, .newOrder = place});
}

bool GiftSystem::OpenUIMonthCard(int zfSceneID, PopScene popScene) {
  return bool(
      LayerManager::OpenPanel(LayerID::UIMonthCard, UIMonthCardData{.zfSceneID = zfSceneID, .popScene = popScene}));
}

void GiftSystem::OpenUIThemeAutoSpin() { LayerManager::OpenPanel(LayerID::UIThemeAutoSpin); }
