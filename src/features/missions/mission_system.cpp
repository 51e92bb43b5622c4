#include "features/missions/mission_system.h"

#include "api/account.h"
#include "api/activities.h"
#include "api/answers.h"
#include "api/client_state.h"
#include "api/game_app.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/lifecycle.h"
#include "api/lobby.h"
#include "api/lobby_model.h"
#include "api/lobby_modules.h"
#include "api/notify.h"
#include "api/panels/features.h"
#include "api/panels/game.h"
#include "api/passes.h"
#include "api/payments.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/plat_system.h"
#include "api/player_flags.h"
#include "api/pop_scene.h"
#include "api/purchase_scenes.h"
#include "api/quest.h"
#include "api/server_clock.h"
#include "api/sign_in.h"
#include "api/slot.h"
#include "api/slot_kinds.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "api/theme_tools.h"
#include "api/treasure.h"
#include "api/user.h"
#include "engine/log.h"
#include "engine/time.h"
#include "features/missions/messages.h"
#include "features/missions/mission_events.h"
#include "features/missions/mission_model.h"
#include "features/missions/mission_panels.h"
#include "features/missions/panel_ids.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "slot/events/turn.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/popup/unseen_rewards.h"

using namespace PlatEvent;
using msg::Sub;
using enum Define::C_UILobby::LobbyBtnIDEnum;
namespace LayerID = Define::C_Layer::LayerID;

// Shows a mission's reward if the page that requested it is closed, or no longer waits for the reply.
static void ShowLateReward(const Sub<Rsp_CollectMissionAward>& answer) {
  if (!answer || Model<IMissionModel>()->MissionUIInNetDirty) return;
  const Sub<RewardInfo> all = answer->rewardInfo ? msg::Clone(*answer->rewardInfo) : RewardInfo();
  // replaces the coins instead of adding them, as both fields have the same coins
  if (answer->coin > 0) all->coin = *answer->coin;
  if (answer->gold > 0) all->gold = *answer->gold;
  if (answer->magicInfo) all->propInfo.push_back(answer->magicInfo);
  System<INotifySystem>()->GetAwardByReward(System<INotifySystem>()->MergeAward(all, answer->goodsInfo));
}

void MissionSystem::OnInit() {
  Lifecycle::At(LifecycleEvent::PlayerChanged, *this, [] { MissionModel::Instance().MissionGear = nullptr; });
  Lifecycle::At(LifecycleEvent::Lobby, LobbyOrder::Missions, *this, ReqMissionInfo);
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::Platform, *this, [this] {
    for (const auto& [scene, thanks] : {std::pair(ItemSceneID::ShopPass, int(LayerID::UIPassBuyPlusCollect)),
                                        std::pair(ItemSceneID::GrowthFund, int(LayerID::UIGrowthFundPassBuyCollect))})
      GetSystem<IPayments>()->ShowPurchasesOf(scene, [this, scene, thanks](const auto& result) {
        ReqMissionInfo();  // requests the state of the pass, as its notice may have been lost in a disconnect
        auto reward = result->rewardInfo ? msg::Clone(*result->rewardInfo) : Sub<RewardInfo>(RewardInfo());
        if (scene == ItemSceneID::ShopPass) {
          GetNet<IPlatNet>()->ReqOperClientStatus(Define::C_Common::ClientStatusType::MissionNotice);
          reward->rewardGoods.push_back(Pro_GoodsInfo{.type = Define::C_Common::GoodsCfgType::Energy, .num = 1});
        }
        GetSystem<INotifySystem>()->GetAwardByReward(reward, [this, thanks] {
          GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Shop,
                                                       [thanks] { LayerManager::OpenPanel(thanks); });
        });
      });
  });
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::Platform, *this, [this] {
    const auto sellOnce = [this](ItemSceneID scene, auto ownPass) {
      GetSystem<IPayments>()->RegisterOneTimeProducts(scene, [ownPass](const ProductInfo&) {
        const Sub<UserPassInfo> pass = ownPass();
        return IPayments::OneTimeProduct{.thing = 1, .isHis = pass && pass->plusFlag != 0};
      });
    };
    sellOnce(ItemSceneID::ShopPass, [this] { return GetModel<IMissionModel>()->UserPassInfo(); });
    sellOnce(ItemSceneID::GrowthFund, [this] { return GetModel<IPlatModel>()->UserGrowthFundPassInfo(); });
  });
  Listen<RspNotifyUserPassInfoEvent>([this](const RspNotifyUserPassInfoEvent& event) {
    constexpr int kMissionPass = 1;
    if (event.msg->type != kMissionPass) return;
    GetModel<IMissionModel>()->UserPassInfo(event.msg->userPassInfo);
  });
  // Updates the progress after a spin, or after the last spin of a feature.
  Listen<UpdateMissionEvent>([this](const UpdateMissionEvent&) {
    const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
    if (!slot->ReqSpining && (!slot->SpinResult || slot->SpinResult->curFeature == 0)) UpdateAll();
  });
  Listen<RspNotifyCommonSpinEvent>([this](const RspNotifyCommonSpinEvent& event) {
    if (event.State == E_FEATURE_GAME::FeatureNone) UpdateAll();
  });
  // Requests the missions again after a reconnect and on each new day.
  for (const LifecycleEvent moment : {LifecycleEvent::Platform, LifecycleEvent::Day})
    Lifecycle::At(moment, *this, [this] {
      if (GetModel<IMissionModel>()->DailyMission()) ReqMissionInfo();
    });
  Listen<RspMissionInfoEvent>([this](const RspMissionInfoEvent& event) { TakeAll(*event.msg); });
  Listen<RspCollectMissionEvent>([](const RspCollectMissionEvent& event) { ShowLateReward(event.msg); });
  Listen<CLevelAward>([](const CLevelAward& event) {
    if (event.msg->type == int(CLevel::Legend)) ShowLateReward(msg::Parse<Rsp_CollectMissionAward>(*event.msg->data));
  });
  // Shows the award from here, because the panel that requested it may be closed when the reply arrives.
  Listen<RspCollectPassAwardEvent>([this](const RspCollectPassAwardEvent& event) {
    constexpr int kPassTypes[] = {1, int(CPassInfo::Quest), int(CPassInfo::GrowthFund), int(CPassInfo::Halloween)};
    if (std::ranges::count(kPassTypes, *event.Msg->type) > 0) ShowPassAward(event.Msg).Detach();
  });
  Listen<RspOpenPassChestNormalEvent>([this](const RspOpenPassChestNormalEvent& event) {
    GetSystem<INotifySystem>()->GetAwardByReward(event.rewardInfo);
  });
  Listen<ShowUIPassLevelUpEvent>([this](const ShowUIPassLevelUpEvent&) { ShowPassLevel().Detach(); });
}

// True if any panel covers the game, except for the missions' own panel.
static bool IsOtherPanelOpen() {
  const Ref<UIPanel> missions = LayerManager::FindPanel("UIMissionFramework");
  return IsCovered(missions ? missions->node : nullptr);
}

// Celebrates a new level of the pass once no other panel is open. Several new levels are celebrated together.
Task<> MissionSystem::ShowPassLevel() {
  const std::int64_t player = GetModel<IAccountModel>()->UserID();
  if (std::exchange(levelDueFor_, player) == player) co_return;
  std::optional<QueuedPopUp> mine;
  do {
    mine.reset();
    co_await Until([] { return !IsOtherPanelOpen(); });
    mine = co_await WaitInPopUpQueue(PopUpPriority::PassLevel, *this);
  } while (IsOtherPanelOpen());
  if (levelDueFor_ == player) levelDueFor_ = 0;
  const bool isOtherPlayer = GetModel<IAccountModel>()->UserID() != player;
  // Shows nothing if another player has logged in, or if the pass hasn't been loaded yet.
  if (isOtherPlayer || !GetModel<IMissionModel>()->UserPassInfo()) co_return;
  co_await Closed(LayerManager::OpenPanel(LayerID::UIPassLevelUp));
}

// --- Opening the panel: requests the missions, and opens with the reply ---

MissionSystem& MissionSystem::Instance() {
  return static_cast<MissionSystem&>(*GameApp::Interface().GetSystem<IMissionSystem>());
}

void MissionSystem::OpenMission(PointMissionID page) {
  constexpr float kMaxLoadingTime = 3;
  opening_ = page;
  opensUntil_ = Time::RealNow() + kResponseTimeout;
  opensLegend_ = false;
  LayerManager::OpenPanel(LayerID::UILoading);
  ReqMissionInfo();
  // Hides "Loading" after 3 seconds, so that the player can go on, even if a table-wide game has paused the machine.
  const auto hide = [this] {
    if (opening_) LayerManager::HidePanel("UILoading");
  };
  Delayed(kMaxLoadingTime, hide)->SetTarget(*this)->SetRealTime();
}

void MissionSystem::OpenLegend() {
  OpenMission(PointMissionID::Daily);
  opensLegend_ = true;
}

void MissionSystem::TakeAll(const Rsp_GetMissionInfo& all) {
  const Ref<IMissionModel> model = GetModel<IMissionModel>();
  model->DailyMission(all.dMission);
  model->WeekMission(all.wMission);
  model->UserPassInfo(all.userPassInfo);
  const auto page = std::exchange(opening_, {});
  if (!page || Time::RealNow() > opensUntil_) return;  // the reply is too late: the player does something else by now
  LayerManager::HidePanel("UILoading");
  ReqMissionGear();
  LayerManager::OpenPanel(LayerID::UIMissionFramework,
                          UIMissionFrameworkData{.type = *page, .showsLegend = opensLegend_});
}

static constexpr auto kLegendStamps = "LEGENDARY MISSION";  // title of stamps that are shown only at the next login

void MissionSystem::KeepStamps(const Sub<RewardInfo>& reward) { UnseenRewards::Keep(kLegendStamps, reward); }
Task<> MissionSystem::ShowStamps(Sub<RewardInfo> reward) {
  constexpr int kFromMissions = 2;
  const auto shown = std::make_shared<Promised<bool>>(*this);
  GetSystem<INotifySystem>()->ShowStampCollectAward(reward, [shown] { shown->Set(true); }, kFromMissions);
  co_await *shown;
  UnseenRewards::MarkSeen(kLegendStamps, reward);
}

Task<> MissionSystem::QueueStamps(Sub<RewardInfo> reward) {
  const QueuedPopUp mine = co_await WaitInPopUpQueue(PopUpPriority::Stamps, *this);
  if (mine.IsHis()) co_await ShowStamps(reward);
}

Task<> MissionSystem::ShowPassAward(Sub<Rsp_CollectPassAward> answer) {
  for (const char* const popUp :
       {"UIPassCollect", "UIPassCollectPlus", "UIGrowthFundPassCollect", "UIGrowthFundPassCollectPlus"})
    co_await Closed(LayerManager::FindPanel(popUp));
  const auto rewards = GetSystem<INotifySystem>()->MergeAward(answer->rewards, answer->goodsInfo);
  GetSystem<INotifySystem>()->GetAwardByReward(rewards, [this, rewards] {
    SendEvent<RspCollectPassAwardEndEvent>();
    const auto journey = GetModel<IQuestModel>()->UserPassInfo();
    const bool hasTicket = std::ranges::any_of(rewards->rewardGoods, [](const Sub<Pro_GoodsInfo>& goods) {
      return goods->id == Define::C_Common::GoodsID::IslandGoldPassExchange;
    });
    if (hasTicket && journey && (journey->plusFlag & 1) == 0) SendEvent<RspCollectGoldPassExchangeEvent>();
  });
}

// --- Progress ---

void MissionSystem::ParseTask(MissionInfo& mission, MissionKind kind) {
  for (const auto& speed : GetModel<IMissionModel>()->UpdateMissionInfo()) {
    if (speed->type != int(kind) || speed->eventID != mission.eventID || speed->missionID != mission.missionID)
      continue;
    mission.status = *speed->status;
    std::copy_n(speed->progress.begin(), std::min(speed->progress.size(), mission.progress.size()),
                mission.progress.begin());
    std::copy_n(speed->target.begin(), std::min(speed->target.size(), mission.target.size()), mission.target.begin());
  }
}

void MissionSystem::ParseRspNormalTask() {
  UpdateDaily(false);
  UpdateWeekly(false);
}

void MissionSystem::UpdateAll() {
  UpdateDaily(true);
  UpdateWeekly(true);
  if (const Ref<IQuestModel> quest = GetModel<IQuestModel>(); quest->IsInQuest()) {
    if (GetModel<IGoodsModel>()->GetNormalPropNum(Define::C_Common::GoodsID::DoubleSpin) > 0)
      SendEvent<IslandDoubleSpinUpdate>();
    for (const auto& mission : quest->CurMissions())
      if (mission->status == MissionStatus::kRunning) ParseTask(*mission, MissionKind::Quest);
  }
  GetSystem<INewSlotsPassSystem>()->UpdateMission();
  GetSystem<INewTaskSystem>()->UpdateMission();
}

static bool IsHalfDone(const MissionInfo& mission) {
  const std::int64_t target = CountIn(mission.target);
  return target > 0 && double(CountIn(mission.progress)) / double(target) >= 0.5;
}

// Updates the daily missions. The last one stays locked until the rewards of all others have been collected.
void MissionSystem::UpdateDaily(bool notifiesTool) {
  const auto daily = GetModel<IMissionModel>()->DailyMission();
  if (!daily) return;
  const auto& missions = daily->missionList;
  std::size_t collected = 0;
  for (const auto& mission : missions) {
    collected += mission->status == MissionStatus::kCollected;
    const bool waits = mission.get() == missions.back().get() && collected + 1 < missions.size();
    if (mission->status != MissionStatus::kRunning || waits) continue;
    const bool wasHalfDone = IsHalfDone(*mission);
    ParseTask(*mission, MissionKind::Daily);
    const bool isNews = mission->status != MissionStatus::kRunning || IsHalfDone(*mission) != wasHalfDone;
    if (notifiesTool && isNews) NotifyTool(mission, PointMissionID::Daily);
  }
  const auto& legend = daily->legendMData;
  if (legend && legend->legendMission && legend->legendMission->status == MissionStatus::kRunning)
    ParseTask(*legend->legendMission, MissionKind::Legend);
}

void MissionSystem::UpdateWeekly(bool notifiesTool) {
  const auto weekly = GetModel<IMissionModel>()->WeekMission();
  if (!weekly) return;
  for (const auto& mission : weekly->missionList) {
    if (mission->status != MissionStatus::kRunning) continue;
    ParseTask(*mission, MissionKind::Weekly);
    if (notifiesTool && mission->status != MissionStatus::kRunning) NotifyTool(mission, PointMissionID::Weekly);
  }
}

void MissionSystem::NotifyTool(const Sub<MissionInfo>& mission, PointMissionID page) {
  SendEvent(TipsMissionEvent{.info = mission, .missionID = page});
  SendEvent(PushThemeToolItemEvent{.pushType = Mission});
}

// --- Pop-ups ---

// Opens the growth fund after a spin if one of its gifts is unclaimed.
bool MissionSystem::ShowFund(PopScene at) {
  return at == PopScene::SpinFinish && GetModel<ILobbyModel>()->IsShowGrowthFund() &&
         GetSystem<ILobbySystem>()->CheckBtnIDExist(GrowthFund) && !GetSystem<ILobbySystem>()->GetIsLock(GrowthFund) &&
         !GetSystem<IPlatSystem>()->IsGrowthFundPassCollect() &&
         LayerManager::OpenPanel(LayerID::UIGrowthFundMain, UIGrowthFundMainData{.needAnim = true});
}

bool MissionSystem::ShowNotice(PopScene at) {
  if (at != PopScene::Login) return false;
  const auto indepCfg = GetModel<IPlatConfig>()->Section<IndependentCfg>();
  if (!indepCfg || indepCfg->missionPassTime.size() < 2) return false;
  const auto& season = indepCfg->missionPassTime;
  const std::int64_t now = GetSystem<IServerClock>()->GetServerMillTime();
  return season[0] <= now && now < season[1] && GetSystem<ISignedSystem>()->IsFirstLoginToday(false) &&
         !GetModel<IClientState>()->GetClientStatus(Define::C_Common::ClientStatusType::MissionNotice) &&
         LayerManager::OpenPanel(LayerID::UIMissionNotice);
}

// Announces the legendary mission, once a day.
bool MissionSystem::ShowLegend(PopScene at) {
  const auto seen =
      GetSystem<IStorageSystem>()->GetDataByIdOr<std::int64_t>(std::string(Define::S_UIThemeUser::MissionLegendPop));
  const auto dayOf = ISignedSystem::GetUnixDateTimeSeconds10;
  const bool isNewDay = ISignedSystem::DiffDays(dayOf(seen), dayOf(GetSystem<IServerClock>()->GetServerTime())) >= 1;
  return at == PopScene::Login && isNewDay && GetSystem<ICLevelSystem>()->IsActiveOpen(CLevel::Legend) &&
         LayerManager::OpenPanel(LayerID::UIMissionLegendPop);
}
