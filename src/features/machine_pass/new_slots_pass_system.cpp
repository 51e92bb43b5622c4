#include "features/machine_pass/new_slots_pass_system.h"

#include "api/bets.h"
#include "api/config_texts/missions.h"
#include "api/connection.h"
#include "api/game_app.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/lifecycle.h"
#include "api/lobby_areas.h"
#include "api/lobby_panels.h"
#include "api/mission.h"
#include "api/notify.h"
#include "api/panels/features.h"
#include "api/payments.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/purchase_scenes.h"
#include "api/report.h"
#include "api/server_clock.h"
#include "api/shop.h"
#include "api/slot.h"
#include "api/storage.h"
#include "api/treasure.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "engine/log.h"
#include "features/machine_pass/machine_pass_events.h"
#include "features/machine_pass/machine_pass_panels.h"
#include "features/machine_pass/messages.h"
#include "features/machine_pass/new_slots_pass_model.h"
#include "features/machine_pass/panel_ids.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/machine_pass.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"

using namespace PlatEvent;
using msg::Sub;
using QHModelData::NewSlotsTime;
namespace GoodsCfgType = Define::C_Common::GoodsCfgType;
namespace LayerID = Define::C_Layer::LayerID;

// Keys of numbers saved on the device:
// - kBuying: the machine whose pass is being bought
// - kPaid: the machine whose pass is paid, but not unlocked yet
static constexpr auto kBuying = "MachinePassBuying", kPaid = "MachinePassPaid";

NewSlotsPassSystem& NewSlotsPassSystem::Instance() {
  return dynamic_cast<NewSlotsPassSystem&>(*GameApp::Interface().GetSystem<INewSlotsPassSystem>());
}
int NewSlotsPassSystem::ThemeHere() {
  constexpr int kLobbyOffset = 900;
  return GameApp::Interface().GetModel<ISlotGameModel>()->SceneID + kLobbyOffset;
}

void NewSlotsPassSystem::OnInit() {
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::NewMachinePass, *this, [this] {
    GetSystem<IPayments>()->ShowPurchasesOf(ItemSceneID::NewSlotsPass,
                                            [this](const auto& result) { ShowPurchase(*result); });
    GetSystem<IPayments>()->RegisterOneTimeProducts(ItemSceneID::NewSlotsPass, [this](const ProductInfo&) {
      return IPayments::OneTimeProduct{
          .thing = 1,
          .isHis = HasPass(buying_) && (Cycle(buying_, 0).plusFlag != 0 || buying_ == Paid()),
          .isOver = buying_ != 0 && !IsNewSlotsTheme(buying_)};
    });
    InitNewSlotsData();
  });
  Lifecycle::At(LifecycleEvent::Day, *this, [this] { InitNewSlotsData(); });
  Lifecycle::At(LifecycleEvent::Platform, *this, [this] { Unlock(); });
  Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) {
    const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
    const auto user = GetModel<IPlatModel>()->UserInfo();
    if (cfg && user) NewSlotsPassModel::Instance().Take(*cfg, *user);
    GetModel<IMissionModel>()->ForgetProgress(MissionKind::NewSlots);
    resetDirty = false;  // allows a new request, as a disconnect may have lost the reply to the last one
  });
  Listen<RspNewSlotsResetEvent>([this](const RspNewSlotsResetEvent&) {
    LogInfo("任务重置");
    resetDirty = false;
  });
  Listen<RspNewSlotsPassReward>([this](const RspNewSlotsPassReward& event) {
    GetSystem<INotifySystem>()->GetAwardByReward(event.msg->rewards ? event.msg->rewards
                                                                    : Sub<RewardInfo>(RewardInfo()));
  });
  // Shows the prize of the complete jigsaw. The reply doesn't contain the prize, so it is read from the configuration.
  Listen<ColNMCardRewardEvent>([this](const ColNMCardRewardEvent&) {
    const auto cfg = NewSlotsPassModel::Instance().PubCfgs().find(jigsaw_);
    if (cfg == NewSlotsPassModel::Instance().PubCfgs().end()) return;
    RewardInfo prize;
    for (const auto& goods : cfg->second->goods) {
      if (goods->type == GoodsCfgType::GOLD) prize.coin += goods->num;
      if (goods->type != GoodsCfgType::Prop) continue;
      if (const auto timed = msg::Parse<PropExpireCfg>(*goods->param))
        prize.propInfo.push_back(GetSystem<IGoodsSystem>()->PropExpireCfgToPropExpireInfo(*timed));
    }
    GetSystem<INotifySystem>()->GetAwardByReward(std::move(prize));
  });
  // Requests new banners for the lobby, as the old ones still advertise the pass that was bought.
  Listen<RspUnlockNewThemePass>([this](const RspUnlockNewThemePass&) {
    GetSystem<IStorageSystem>()->DeleteDataById(kPaid);
    GetNet<IPlatNet>()->ReqAdvertisement();
  });
  Listen<RspRspExceptionEvent>([this](const RspRspExceptionEvent& event) {
    if (event.Msg->cmd == UNLOCK_NEW_THEME_PASS) GetSystem<IStorageSystem>()->DeleteDataById(kPaid);
  });
  Listen<RspBuyNewThemeRsp>([this](const RspBuyNewThemeRsp& event) {
    if (event.msg->themeID != buying_ || !buyInfo) return;
    GetSystem<IStorageSystem>()->SetDataById(kBuying, buying_);
    GetSystem<IPayments>()->BuyShopItem(std::exchange(buyInfo, nullptr), "NewSlotPass",
                                        Define::C_Report::ZFSceneID::HallPass);
  });
}

void NewSlotsPassSystem::CollectJigsaw(int playID) {
  jigsaw_ = playID;
  ReqColNMCardReward(playID);
}

// --- New machines ---

std::optional<NewSlotsTime> NewSlotsPassSystem::TimeOf(int playID) {
  const auto cfg = GetModel<IQHModel>()->GetNewSlotLockCfg();
  const auto time = std::ranges::find(cfg.NewSlotsTimes, playID, &NewSlotsTime::ThemeID);
  return time == cfg.NewSlotsTimes.end() ? std::nullopt : std::optional(*time);
}
std::int64_t NewSlotsPassSystem::GetThemeLastTimeNo10(int playID) {
  const auto time = TimeOf(playID);
  return time ? time->StartTime + GetModel<IQHModel>()->GetNewSlotLockCfg().TotalTime * kDaySeconds
              : GetSystem<IServerClock>()->GetServerTime();
}
bool NewSlotsPassSystem::IsNewSlotsTheme(int playID) {
  return GetSystem<IServerClock>()->GetServerTime() < GetThemeLastTimeNo10(playID);
}
std::int64_t NewSlotsPassSystem::OpensForAllAt(int playID) {
  const auto time = TimeOf(playID);
  return time ? time->StartTime + GetModel<IQHModel>()->GetNewSlotLockCfg().LockDay * kDaySeconds : 0;
}
bool NewSlotsPassSystem::IsNewSlotsLockOver(int playID) {
  return IsNewSlotsTheme(playID) && GetSystem<IServerClock>()->GetServerTime() >= OpensForAllAt(playID);
}
bool NewSlotsPassSystem::IsNewSlotsUnLock(int playID) {
  return HasPass(playID) && (Cycle(playID, 0).plusFlag == 1 || IsNewSlotsLockOver(playID));
}

std::vector<int> NewSlotsPassSystem::GetNewSlotsList() {
  std::vector<int> machines;
  for (const NewSlotsTime& time : GetModel<IQHModel>()->GetNewSlotLockCfg().NewSlotsTimes)
    if (HasPass(time.ThemeID) && IsNewSlotsTheme(time.ThemeID) && Cycle(time.ThemeID, 0).plusFlag == 0)
      machines.push_back(time.ThemeID);
  return machines;
}
int NewSlotsPassSystem::GetNewSlotsThemeID() {
  for (const auto& area : GetModel<IQHModel>()->GetThemeEntryInfo().ThemeEntryCfg)
    if (area.area == int(Define::C_UILobby::LobbyEntryAreaEnum::High_New) && !area.mainLst.empty())
      return NumberOr<int>(Split(area.mainLst.front(), '_').front());
  return 0;
}

void NewSlotsPassSystem::Request(const NewSlotsTime& time) {
  constexpr std::int64_t kMillis = 1'000;
  const auto cfg = GetModel<IQHModel>()->GetNewSlotLockCfg();
  const std::int64_t open = time.StartTime + cfg.LockDay * kDaySeconds,
                     end = time.StartTime + cfg.TotalTime * kDaySeconds;
  if (GetSystem<IServerClock>()->GetServerTime() < end) ReqNewSlots(time.ThemeID, open * kMillis, end * kMillis);
}
void NewSlotsPassSystem::InitNewSlotsData() {
  for (const NewSlotsTime& time : GetModel<IQHModel>()->GetNewSlotLockCfg().NewSlotsTimes) Request(time);
}
void NewSlotsPassSystem::EnterSlotsReq() {
  if (const auto time = TimeOf(ThemeHere())) Request(*time);
}

// --- Missions ---

Sub<MissionInfo> NewSlotsPassSystem::GetCurMission(int playID) {
  const auto& missions = NewSlotsPassModel::Instance().NewSlotsInfos().at(playID)->nmMissionInfo;
  return missions.empty() ? nullptr : missions[std::size_t(GetCurMissionIndex(playID))];
}
int NewSlotsPassSystem::GetCurMissionIndex(int playID) {
  const auto& missions = NewSlotsPassModel::Instance().NewSlotsInfos().at(playID)->nmMissionInfo;
  const auto now =
      std::ranges::find_if(missions, [](const auto& each) { return each->status == MissionStatus::kRunning; });
  return now == missions.end() ? 0 : int(now - missions.begin());
}
int NewSlotsPassSystem::GetCurMissionStars(int playID) {
  const auto& stars = NewSlotsPassModel::Instance().NewSlotsInfos().at(playID)->passExp;
  const auto index = std::size_t(GetCurMissionIndex(playID));
  return index < stars.size() ? stars[index] : 0;
}

void NewSlotsPassSystem::UpdateMission() {
  const int machine = ThemeHere();
  if (!IsNewSlotsTheme(machine) || !HasPass(machine)) return;
  const auto mission = GetCurMission(machine);
  if (!mission) return;
  GetSystem<IMissionSystem>()->ParseTask(*mission, MissionKind::NewSlots);
  if (mission->status != MissionStatus::kRunning) {
    CheckMissionReset(machine);
    SendEvent<NewSlotsSwitchNextMission>();
  }
  SendEvent<UpdateNewSlotsMission>();
}
void NewSlotsPassSystem::CheckMissionReset(int playID) {
  const auto& missions = NewSlotsPassModel::Instance().NewSlotsInfos().at(playID)->nmMissionInfo;
  const bool isRunning =
      std::ranges::any_of(missions, [](const auto& each) { return each->status == MissionStatus::kRunning; });
  if (!isRunning && !missions.empty() && !std::exchange(resetDirty, true)) ReqNewSlotsReset(playID);
}

std::string NewSlotsPassSystem::GetMissionDes(int playID) {
  constexpr std::size_t kMaxDigits = 5;
  constexpr int kDigits = 3;
  const auto mission = GetCurMission(playID);
  const MissionTypeOut* const texts = GetModel<IMissionModel>()->misstionType();
  if (!mission || !texts) return {};
  std::string text;
  for (const auto& own : texts->NewSlotsPassMisson) {
    if (own.MissionID != mission->missionID) continue;
    const auto kind = std::ranges::find(texts->DailyMission, *mission->eventID, &MissionTypeConfig::eventID);
    if (kind == texts->DailyMission.end()) continue;
    text += kind->content;
    for (std::size_t i = 0; i < std::min(kind->replaceChar.size(), mission->target.size()); ++i) {
      const std::string& number = mission->target[i];
      const bool isLong = number.size() > kMaxDigits;
      text = ReplaceAll(text, kind->replaceChar[i],
                        isLong ? Coins::TransGoldByType(number, EGoldShowType::DefaultUP_2, kDigits) : number);
      if (kind->tag == 1 && NumberOr<std::int64_t>(number) > 1) text += "s";
    }
    if (!kind->desTxt.empty() && !own.Desc.empty()) text = ReplaceAll(text, kind->desTxt, own.Desc);
  }
  return text;
}

// Returns the lowest bet that counts for the mission, or the highest bet if all bets are too low.
std::int64_t NewSlotsPassSystem::GetCurMissionBet(int playID) {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const auto& limits = NewSlotsPassModel::Instance().NewSlotsInfos().at(playID)->betLimit;
  const auto index = std::size_t(GetCurMissionIndex(playID));
  if (index >= limits.size()) return slot->CurMaxBet;
  const auto bet = std::ranges::upper_bound(slot->BetList(), limits[index]);
  return bet == slot->BetList().end() ? slot->CurMaxBet : *bet;
}
bool NewSlotsPassSystem::CheckBet(int playID) {
  return GetSystem<IBetSystem>()->GetCurBet() >= GetCurMissionBet(playID);
}

// --- Purchase ---

Sub<ProductInfo> NewSlotsPassSystem::Product(int playID) {
  const auto products = GetSystem<IShopSystem>()->GetShopArr(
      [](const ProductInfo& product) { return product.scene == int(ItemSceneID::NewSlotsPass); });
  if (products.empty()) return nullptr;
  return products[std::min(products.size() - 1, std::size_t(IsNewSlotsLockOver(playID)))];
}
double NewSlotsPassSystem::GetNewSlotsPassPrice(int playID) {
  const auto product = Product(playID);
  return product ? *product->price : 0;
}

// First tells the server which machine's pass is being bought. The server's reply then opens the payment.
void NewSlotsPassSystem::Buy(int playID) {
  buying_ = playID;
  buyInfo = Product(playID);
  if (buyInfo) ReqCacheNewThemeID(playID);
}
// Shows the award of the purchase, then unlocks the pass. If the player leaves the game in between, the next login
// unlocks the pass.
void NewSlotsPassSystem::ShowPurchase(const Rsp_NotifyPayResult& result) {
  // The machine is saved on the phone where the purchase began. On another phone, takes the first machine on offer.
  const auto offered = GetNewSlotsList();
  const int machine = GetSystem<IStorageSystem>()->GetDataByIdOr<int>(kBuying, offered.empty() ? 0 : offered.front());
  GetSystem<IStorageSystem>()->DeleteDataById(kBuying);
  GetSystem<IStorageSystem>()->SetDataById(kPaid, machine);
  GetSystem<INotifySystem>()->GetAwardByReward(result.rewardInfo, [this] {
    GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Shop, [this] { ShowUnlocked().Detach(); });
  });
}
int NewSlotsPassSystem::Paid() { return GetSystem<IStorageSystem>()->GetDataByIdOr<int>(kPaid); }
void NewSlotsPassSystem::Unlock() {
  if (const int machine = Paid(); machine != 0) ReqUnlockNewThemePass(machine);
}
// Unlocks the pass while other pop-ups wait. Otherwise a new VIP tier would cover the animation on the pass's page.
Task<> NewSlotsPassSystem::ShowUnlocked() {
  constexpr double kUnlockTime = 2;
  const QueuedPopUp mine(PopUpPriority::Award, *this);
  Unlock();
  co_await Until([net = GetNet<IPlatNet>()] {
    return !net->IsAwaited(UNLOCK_NEW_THEME_PASS) || !LayerManager::FindPanel("UINewSlotsPass");
  });
  co_await Seconds(kUnlockTime);
}

// --- Panels ---

void NewSlotsPassSystem::OpenNewSlotsPass(int playID) {
  if (!HasPass(playID)) return EnterSlotsReq();
  GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::ClickNewSlotsIconBtn);
  LayerManager::OpenPanel(LayerID::UINewSlotsPass, UINewSlotsPassData{.ThemeID = playID});
}
void NewSlotsPassSystem::OpenSawPuzzle(int playID) {
  LayerManager::OpenPanel(LayerID::UISawPuzzle, UISawPuzzleData{.themeID = playID});
}
void NewSlotsPassSystem::OpenSawPuzzleRule(int playID, int page) {
  LayerManager::OpenPanel(LayerID::UISawPuzzleRule, UISawPuzzleRuleData{.themeID = playID, .type = page});
}
