#include "features/quest/quest_system.h"

#include "api/account.h"
#include "api/asset_names.h"
#include "api/client_state.h"
#include "api/connection.h"
#include "api/constants.h"
#include "api/hunts.h"
#include "api/level.h"
#include "api/level_model.h"
#include "api/lifecycle.h"
#include "api/lobby.h"
#include "api/lobby_areas.h"
#include "api/lobby_modules.h"
#include "api/login.h"
#include "api/machine.h"
#include "api/mission.h"
#include "api/notify.h"
#include "api/panels/game.h"
#include "api/passes.h"
#include "api/payments.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/plat_system.h"
#include "api/player_flags.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "api/purchase_scenes.h"
#include "api/rank.h"
#include "api/remote_config.h"
#include "api/report.h"
#include "api/scene.h"
#include "api/server_clock.h"
#include "api/shop.h"
#include "api/slot.h"
#include "api/slot_kinds.h"
#include "api/sound.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "api/treasure.h"
#include "base/time_units.h"
#include "engine/log.h"
#include "features/quest/messages.h"
#include "features/quest/panel_ids.h"
#include "features/quest/quest_events.h"
#include "features/quest/quest_panels.h"
#include "features/quest/quest_stamps.h"
#include "features/quest/ui_quest_tool.h"
#include "player/net/enter_table_command.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/Rank.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "rules/bits.h"
#include "slot/events/turn.h"
#include "slot/net/slot_game_net.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"

using namespace PlatEvent;
using Define::C_Common::RankType;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

// The ranking's prize pool as the lobby shows it, which changes once a day. `time`: when `num` was saved.
struct ShownPool {
  std::int64_t time = 0, num = 0;
  template <class T>
  using Members = MemberTable<&T::time, &T::num>;
};

}  // namespace

// Type of the request that loads islands and cities.
static constexpr int kJourney = 1;

QuestSystem& JourneyGuide() { return dynamic_cast<QuestSystem&>(*GameApp::Interface().GetSystem<IQuestSystem>()); }

static void AskForRanking(int setRank) {
  GameApp::Interface().GetNet<IPlatNet>()->ReqGetRankList(RankType::QuestRank, setRank);
}

void QuestSystem::OnInit() {
  asking_.lost = [this] {
    wanted_ = Wanted::Nothing;
    LayerManager::HidePanel("UILoading");
    LiftClouds();
  };
  Lifecycle::At(LifecycleEvent::NewData, NewDataOrder::QuestRookie, *this, [this] {
    news_ = News::None;
    wanted_ = Wanted::Nothing;
    asking_.End();
    Journey().Reset();
    LoadRookieIslandFinished();
  });
  Listen<RspNewNotifyIslandEvent>([this](const RspNewNotifyIslandEvent& event) { TakeAnswer(*event.msg); });
  Listen<NoTableEvent>([](const NoTableEvent&) { Journey().IsInQuest(false); });
  // The season is over, so the requested screen no longer opens.
  Listen<CloseQuestChapterEvent>([this](const CloseQuestChapterEvent&) {
    if (asking_.End()) asking_.lost();
  });
  Lifecycle::At(LifecycleEvent::Day, *this, [] { Journey().OpenChapter(false); });
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::Platform, *this, [this] {
    Journey().EndMsg = QuestModel::kSeasonEnd.Left();
    RegisterPurchases();
  });
  FollowMissions();
  FollowPass();
  FollowRanking();
}

void QuestSystem::FollowMissions() {
  // Shows what finished missions have opened. The mission system has updated all missions before this.
  const auto goOn = [this] {
    const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
    if (slot->ReqSpining || (slot->SpinResult && slot->SpinResult->curFeature != 0)) return;
    ParseMissionState();
    constexpr double kPause = 0.5;
    if (!QueuedPopUp::IsAwaited(PopUpPriority::AfterSpin)) After(*this, kPause, [this] { ShowNews().Detach(); });
  };
  Listen<UpdateMissionEvent>([goOn](const UpdateMissionEvent&) { goOn(); });
  Listen<IslandSkipEvent>([this, goOn](const IslandSkipEvent&) {
    for (const auto& mission : Journey().CurMissions())
      if (mission->missionID == skipped_ && mission->status == MissionStatus::kRunning)
        mission->status = MissionStatus::kDone;
    goOn();
  });
  Listen<RspNotifyCommonSpinEvent>([this](const RspNotifyCommonSpinEvent& event) {
    if (event.State == E_FEATURE_GAME::FeatureNone) ParseMissionState();
  });
}

void QuestSystem::FollowPass() {
  Listen<RspNotifyUserPassInfoEvent>([](const RspNotifyUserPassInfoEvent& event) {
    if (event.msg->type != int(CPassInfo::Quest) || !event.msg->userPassInfo) return;
    const auto before = Journey().UserPassInfo();
    if (before && before->lv < event.msg->userPassInfo->lv) Journey().PassLvUP = true;
    Journey().UserPassInfo(event.msg->userPassInfo);
  });
  Listen<NewIslandPassEvent>([](const NewIslandPassEvent& event) {
    if (event.msg->islandPassInfo) Journey().UserPassInfo(event.msg->islandPassInfo);
  });
  Listen<RspCollectPassAwardEvent>([this](const RspCollectPassAwardEvent&) { GetNet<IPlatNet>()->ReqNewIslandPass(); });
  Listen<QuestUnlockGoldEvent>([](const QuestUnlockGoldEvent& event) {
    if (event.msg->passType != int(CPassInfo::Quest) || !event.msg->passInfo) return;
    Journey().UserPassInfo(event.msg->passInfo);
  });
  Lifecycle::At(LifecycleEvent::Lobby, LobbyOrder::NewIslandPass, *this,
                [this] { GetNet<IPlatNet>()->ReqNewIslandPass(); });
  // Requests the pass after a reconnect, as the notice of its purchase may have been lost.
  Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { GetNet<IPlatNet>()->ReqNewIslandPass(); });
  Lifecycle::At(LifecycleEvent::Lobby, LobbyOrder::IslandPass, *this, ReqIslandPass);
}

void QuestSystem::FollowRanking() {
  Lifecycle::At(LifecycleEvent::Lobby, LobbyOrder::QuestRank, *this, [] { AskForRanking(1); });
  Lifecycle::Every(120, SecondOrder::QuestRank, *this, [this] {
    if (!GetSystem<ILobbySystem>()->GetIsLock(Define::C_UILobby::LobbyBtnIDEnum::Quest))
      AskForRanking(GetModel<IQuestModel>()->OpenChapter() ? 0 : 1);
  });
  Listen<RspGetRankListEvent>([](const RspGetRankListEvent& event) {
    if (event.type != int(RankType::QuestRank)) return;
    Journey().RankLst = event.msg->rankInfoList;
    if (const auto more = msg::Parse<RankIslandAttachMsg>(*event.msg->attachMsg)) Journey().QuestRankCoin = *more->coin;
  });
  Listen<RankCommonAddPointEvent>([this](const RankCommonAddPointEvent& event) {
    if (event.msg->rankType == int(RankType::QuestRank))
      Journey().SetRankPoints(GetModel<IAccountModel>()->UserID(), event.msg->userPoint);
  });
  Listen<QuestRankEndEvent>([](const QuestRankEndEvent& event) {
    if (event.msg->rankType != int(RankType::QuestRank)) return;
    Journey().EndMsg = event.msg;
    QuestModel::kSeasonEnd.Keep(*event.msg);
  });
}

void QuestSystem::RegisterPurchases() {
  constexpr int kDiamond = 300;
  GetSystem<IPayments>()->RegisterOneTimeProducts(ItemSceneID::NewIsland, [](const ProductInfo& product) {
    const int track = product.showType < kDiamond ? 1 : 2;
    const auto pass = Journey().UserPassInfo();
    return IPayments::OneTimeProduct{.thing = track, .isHis = pass && HasBit(pass->plusFlag, track - 1)};
  });
  GetSystem<IPayments>()->ShowPurchasesOf(ItemSceneID::NewIsland, [this](const auto& result) {
    const auto product = GetSystem<IShopSystem>()->GetShopInfo(result->itemId);
    GetNet<IPlatNet>()->ReqNewIslandPass();
    const auto thank = [isGold = !product || product->showType < kDiamond] {
      LayerManager::OpenPanel(LayerID::UIQuestPassBuyCollect, UIQuestPassBuyCollectData{.isGold = isGold});
    };
    GetSystem<INotifySystem>()->GetAwardByReward(result->rewardInfo, [this, thank] {
      GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Shop, thank);
    });
  });
}

// --- Opening ---

void QuestSystem::Ask(Wanted wanted, int islandID, int cityID) {
  if (wanted_ != Wanted::Nothing || isOpening_) return;
  wanted_ = wanted;
  LayerManager::OpenPanel(LayerID::UILoading);
  asking_.Begin();
  ReqNewIslandQuest(int(wanted), islandID, cityID);
}

void QuestSystem::OpenQuestChapter() {
  if (!CheckIsNew() && GetSystem<ILobbySystem>()->IsNeedXZModule(Define::C_UILobby::LobbyBtnIDEnum::Quest, false, -1))
    return;
  if (GetSystem<ISceneSystem>()->IsInGame()) {
    Journey().IsInQuest(true);  // leaving the machine then opens the journey
    return GetSystem<IMachineSystem>()->ReqLeaveTable(false);
  }
  Ask(Wanted::Chapter, CheckIsNew() ? 0 : 1);
}
void QuestSystem::OpenQuestIsland(int islandID) {
  isPopUp_ = false;
  Ask(Wanted::Island, islandID);
}
void QuestSystem::Skip(int missionID) {
  // until the reply, a skipped mission is still listed
  if (std::exchange(skipped_, missionID) == missionID && GetNet<IPlatNet>()->IsAwaited(SKIP_NEW_ISLAND_MISSION)) return;
  ReqNewIslandSkip(missionID);
}
void QuestSystem::Restart() {
  constexpr int kRestart = 4;
  Journey().RevertQuest = true;
  ReqNewIslandQuest(kRestart);
}

void QuestSystem::EnterQuestTheme(int islandID, int cityID, int sceneID) {
  if (wanted_ != Wanted::Nothing || isOpening_) return;
  sceneID_ = sceneID;
  Journey().TabelParamsSave = {.islandID = islandID, .cityID = cityID};
  Ask(Wanted::City, islandID, cityID);
}

void QuestSystem::TakeAnswer(const Rsp_NewIslandQuest& answer) {
  if (answer.type == kJourney) TakeQuietReply(answer);
  // The player isn't waiting for this reply, so no screen opens.
  if (answer.type != int(wanted_)) return SendEvent<IslandMissionRefreshEvent>();
  asking_.End();
  Open(std::exchange(wanted_, Wanted::Nothing), answer.islandID).Detach();
}

Task<> QuestSystem::Open(Wanted wanted, int islandID) {
  constexpr double kLoadTime = 0.5, kCloudTime = 2;
  isOpening_ = true;
  if (!CheckIsNew()) co_await Seconds(kLoadTime);
  LayerManager::HidePanel("UILoading");
  if (wanted == Wanted::Chapter && !std::exchange(isOnTheWay_, false)) {
    DrawClouds();
    co_await Seconds(kCloudTime);
  }
  isOpening_ = false;
  if (wanted == Wanted::City) co_return EnterMachine();
  wanted == Wanted::Island ? OpenIsland(islandID) : OpenMap();
}

void QuestSystem::DrawClouds() {
  GetSystem<ISoundSystem>()->StopMusic();
  GetSystem<ISoundSystem>()->PlaySound("common_quest_transition");
  clouds_ = QuestClouds::Draw(*loader_);
}
void QuestSystem::LiftClouds() {
  if (clouds_) clouds_->Lift();
}

void QuestSystem::OpenIsland(int islandID) {
  // New stars are shown only on the island where the player has won them.
  if (islandID != Journey().TabelParamsSave.islandID) Journey().CityunLock = {};
  Journey().CurOpenIslandID = islandID;
  LayerManager::OpenPanel(LayerID::UIQuestIsland, UIQuestIslandData{.isPopUp = isPopUp_});
}
void QuestSystem::OpenMap() {
  LayerManager::OpenPanel(CheckIsNew() ? LayerID::UIQuestNewPlayer : LayerID::UIQuestChapter);
  LiftClouds();
}

void QuestSystem::EnterMachine() {
  Journey().IsInQuest(true);
  GameApp::Interface().SendCommand<EnterTableCommand>(
      EnterTable{.playID = sceneID_, .area = Define::C_UILobby::LobbyEntryAreaEnum::Normal});
}

// --- In a machine ---

void QuestSystem::EnterTableExtra() {
  enum { kHunt, kJourney = 2 };
  const QuestTabelParams& at = Journey().TabelParamsSave;
  if (!SlotGameNet::Instance) return LogError("SlotGameNet实例为空");
  SlotGameNet::Instance->ReqEnterGameExtra(GetModel<IWorldHuntModel>()->InWorldHunt() ? kHunt : kJourney, at.chapterID,
                                           at.islandID, at.cityID, int(GetModel<ISlotGameModel>()->ThemeArea));
  // After a reconnect, the panel is open already. Then only requests the missions again.
  if (UIKit::GetPanel<UIQuestTool>()) return ReqNewIslandQuest(int(Wanted::City), at.islandID, at.cityID);
  constexpr double kPause = 1;
  UIKit::OpenPanel<UIQuestTool>(UILevel::PopUI);
  After(*this, kPause, [this] { ShowMissions(); });
}

// Opens the list of missions, once for each city.
void QuestSystem::ShowMissions() {
  if (!GetSystem<ISceneSystem>()->IsInGame()) return;
  const std::string seen = CheckIsNew() ? "CityID_New" : "CityID";
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  const int city = Journey().TabelParamsSave.cityID;
  if (storage->GetDataByIdOr<int>(seen) < city && LayerManager::OpenPanel(LayerID::UIQuestMissionDialog))
    storage->SetDataById(seen, city);
}

void QuestSystem::ParseMissionState() {
  QuestModel& journey = Journey();
  if (!journey.IsInQuest()) return;
  const auto missions = journey.CurMissions();
  const auto counted = [&missions] {
    return std::ranges::count_if(missions, [](const auto& each) { return each->status == MissionStatus::kCollected; });
  };
  const auto before = counted();
  for (const auto& mission : missions) {
    if (mission->status != MissionStatus::kDone) continue;
    mission->status = MissionStatus::kCollected;
    journey.AddStars(mission->point);
  }
  journey.CityunLock.cityID = journey.TabelParamsSave.cityID;
  SendEvent<IslandMissionRefreshEvent>();
  const auto now = counted();
  if (now == before) return;
  journey.CLevelStar = journey.CityunLock.addStar;
  const bool isAll = now == std::ssize(missions);
  // Island 0 is the new players' island. CheckIsNew isn't used, because it is false after the island's deadline.
  const bool isOfNewPlayers = journey.TabelParamsSave.islandID == 0;
  const bool opensNext = isOfNewPlayers ? isAll : before == 0;
  journey.CityunLock.isUnlock |= opensNext;
  news_ = isAll ? News::CityFinished : opensNext ? News::NextCity : std::max(news_, News::Wheel);
}

void QuestSystem::CheckSpinFinsh() { ShowNews().Detach(); }

// Opens the island's wheel if the player has a spin for it. Then offers to go back to the island.
Task<> QuestSystem::ShowNews() {
  if (news_ == News::None) co_return;
  const QueuedPopUp mine = co_await WaitInPopUpQueue(PopUpPriority::PopUps, *this);
  const News news = std::exchange(news_, News::None);
  if (news == News::None || !Journey().IsInQuest() || !GetSystem<ISceneSystem>()->IsInGame()) co_return;
  const bool hasSpin = Journey().IsIslandPlayed() && GetQuestWheelSpinState() > 0;
  if (hasSpin) co_await Closed(LayerManager::OpenPanel(LayerID::UIQuestWheel));
  // No new city is open, and this city has more missions. So the player stays in the machine.
  if (news == News::Wheel) co_return;
  co_await Closed(LayerManager::OpenPanel(
      LayerID::UIQuestBackDialog,
      UIQuestBackDialogData{.type = news == News::NextCity ? QuestBackKind::NextCity : QuestBackKind::CityFinished}));
}

// --- Leaving a machine ---

void QuestSystem::LeaveMachine() {
  using namespace Define::C_Report::ClickAction;
  isOnTheWay_ = true;
  news_ = News::None;
  DrawClouds();
  const bool hasSpun = std::exchange(GetModel<IQuestModel>()->HasSpin, false);
  GetSystem<IReportSystem>()->ReportUserAction(hasSpun ? NewQuestSpinOut : NewQuestNoSpinOut);
}

void QuestSystem::ArriveFromMachine() {
  constexpr double kLobbyOpenTime = 1, kNextCityOpenTime = 4;
  QuestModel& journey = Journey();
  journey.IsInQuest(false);
  if (std::exchange(journey.QuestEndBack, false)) {
    journey.CurOpenIslandID = QuestModel::kNone;
    journey.CityunLock = {};
    isOnTheWay_ = false;
    LiftClouds();
    return GetSystem<IPopUISystem>()->PopSceneUI(PopScene::BackToLobby);
  }
  After(*this, journey.GoToIslandSceneID < 1 ? kLobbyOpenTime : kNextCityOpenTime, [this] {
    const int next = std::exchange(Journey().GoToIslandSceneID, QuestModel::kNone);
    if (next < 1) return OpenQuestChapter();
    isOnTheWay_ = false;
    LiftClouds();
    EnterQuestTheme(Journey().TabelParamsSave.islandID, Journey().TabelParamsSave.cityID, next);
  });
}

// --- New players ---

void QuestSystem::LoadRookieIslandFinished() {
  quiet_ = Quiet::RookieIsland;
  Journey().FinishedRookieIsland(false);
  ReqNewIslandQuest(kJourney, 0);
}

// Requests the journey's data at login, step by step. Each reply leads to the next request:
// 1. the new players' island; if it isn't finished, the other steps are left out
// 2. the journey's islands
// 3. the cities of the last open island
void QuestSystem::TakeQuietReply(const Rsp_NewIslandQuest& answer) {
  const Quiet asked = std::exchange(quiet_, Quiet::Nothing);
  if (asked == Quiet::Journey) return ReqNewIslandQuest(kJourney, answer.lastIsland);
  if (asked != Quiet::RookieIsland) return;
  const bool isOver = answer.city.empty() || (answer.city.back()->cityStatus == QuestStatus::kFinished &&
                                              Journey().IsChestOpen(answer.city.size() - 1));
  Journey().FinishedRookieIsland(isOver || !CheckIsNew());
  if (!Journey().FinishedRookieIsland()) return;
  quiet_ = Quiet::Journey;
  ReqNewIslandQuest(kJourney, 1);
}

bool QuestSystem::CheckIsNew() {
  if (Journey().IsInQuestRookie()) return true;
  const auto user = GetModel<IPlatModel>()->UserInfo();
  // A player without this info hasn't been on any island yet.
  if (!user || (user->userNewIslandInfo && user->userNewIslandInfo->lastIslandID != 0)) return false;
  const std::int64_t deadline = user->userIndepInfo ? *user->userIndepInfo->newQuestDeadline : 0;
  const bool isInTime = deadline < 1 || GetSystem<IServerClock>()->GetServerMillTime() < deadline;
  return isInTime && !Journey().FinishedRookieIsland();
}

// --- The player's state ---

int QuestSystem::GetLastCityID() const {
  const auto& cities = Journey().CurCityInfo();
  const auto last = std::find_if(cities.rbegin(), cities.rend(),
                                 [](const auto& city) { return city->cityStatus == QuestStatus::kOpen; });
  return last == cities.rend() ? QuestModel::kNone : int((*last)->cityID);
}
int QuestSystem::GetLastIslandID() const {
  const auto& islands = Journey().CurIslandInfo();
  const auto last = std::find_if(islands.rbegin(), islands.rend(),
                                 [](const auto& island) { return island->islandStatus != QuestStatus::kLocked; });
  return last == islands.rend() ? 1 : int((*last)->islandID);
}

int QuestSystem::GetQuestWheelSpinState() const {
  const auto island = Journey().OpenIsland();
  int spins = 0;
  for (std::size_t i = 0; island && i < island->islandStarReward.size(); ++i)
    spins += island->userIslandStar >= island->islandStarReward[i]->rouStar &&
             !HasBit(island->starRewardStatus, std::int64_t(i));
  return spins;
}

std::int64_t QuestSystem::GetQuestEntryRankCoin() const {
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  const std::string key(Define::S_UIThemeUser::QuestEntryRankCfg);
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  const auto shown = storage->GetDataByIdOr<std::optional<ShownPool>>(key);
  if (shown && !GetSystem<IPlatSystem>()->CheckIsDiffDay(shown->time, now, true)) return shown->num;
  const auto islandRankCfg = GetModel<IPlatConfig>()->Section<RankIslandPointCfg>();
  const std::int64_t pool = islandRankCfg ? *islandRankCfg->prizePool : 0;
  if (pool > 0) storage->SetDataById(key, ShownPool{now, pool});
  return pool;
}

int QuestSystem::UnopenedCases() const {
  int waiting = 0;
  for (int slot = 0; slot <= QuestStamps::kWild; ++slot) waiting += QuestStamps::Held(slot);
  return waiting;
}

int QuestSystem::UnclaimedInPass() const {
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  const auto pass = Journey().UserPassInfo();
  if (!cfg || !cfg->newIslandPassInfo || !pass) return 0;
  const PassStatus status = IMissionSystem::UpdatePassStatus(*pass);
  const std::vector<std::int64_t>* const tracks[] = {&status.free, &status.gold, &status.diamond};
  int waiting = 0;
  for (const auto& level : cfg->newIslandPassInfo->levelCfgs)
    for (std::size_t track = 0; track < std::min(level->allRewardCfg.size(), std::size(tracks)); ++track) {
      const bool isOwned = track == 0 || HasBit(pass->plusFlag, track - 1);
      waiting += isOwned && level->lv <= pass->lv && !level->allRewardCfg[track]->goodsCfg.empty() &&
                 !IMissionSystem::IsLevelReceive(*tracks[track], level->lv);
    }
  return waiting;
}

// --- Pop-ups ---

bool QuestSystem::ShowInvitation(PopScene at) {
  constexpr auto kSeen = Define::C_Common::ClientStatusType::QUEST_PUSH;
  if (at != PopScene::Login || !Journey().FinishedRookieIsland() || GetModel<IClientState>()->GetClientStatus(kSeen) ||
      !LayerManager::OpenPanel(LayerID::UIQuestNewDialog, UIQuestNewDialogData{}))
    return false;
  GetNet<IPlatNet>()->ReqOperClientStatus(kSeen);
  GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::QuestPushPop);
  return true;
}

bool QuestSystem::ShowNewIsland(PopScene at) {
  return at == PopScene::Login && CheckIsNew() &&
         !GetSystem<ILobbySystem>()->GetIsLock(Define::C_UILobby::LobbyBtnIDEnum::NewQuestRookie) &&
         !GetModel<IQHModel>()->GetShowTS() && LayerManager::OpenPanel(LayerID::UINewQuestRookiePop);
}

bool QuestSystem::ShowRankEnd(PopScene at) {
  return (at == PopScene::Login || at == PopScene::BackToLobby) && Journey().EndMsg &&
         LayerManager::OpenPanel(LayerID::UIQuestRank, UIQuestRankData{.type = QuestRankType::End});
}

// Opens the quest's island at certain levels, to remind players who have few stars.
bool QuestSystem::PopIsland() {
  const auto cfg = GetModel<IQHModel>()->GetQuestShowCfg();
  const int level = GetModel<ILevelModel>()->PerformLevel();
  const bool isReminder =
      cfg.interLv == -1 || (cfg.interLv == 0 ? level == cfg.minLv : (level - cfg.minLv) % cfg.interLv == 0);
  if (!cfg.bDKShow || level < cfg.minLv || level > cfg.maxLv || !isReminder || GetSystem<ILevelSystem>()->CurLv == -1)
    return false;
  const auto plat = GetModel<IPlatConfig>()->PlatCfg();
  const auto& pass = plat ? plat->newIslandPassInfo : nullptr;
  const auto& data = Journey().QuestData();
  if (!pass || !pass->cfg || GetSystem<IServerClock>()->GetServerTime() >= pass->cfg->endTime - kDaySeconds || !data ||
      !GetModel<IPlatModel>()->IsNewQuest() || CheckIsNew() || Journey().IsInQuest() ||
      Journey().GetQuestStars() > cfg.star)
    return false;
  GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::ClickQuestLobbyBtn);
  OpenQuestIsland(*data->lastIsland);
  isPopUp_ = true;
  return true;
}
