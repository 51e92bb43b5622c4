#include "features/ranks/rank_system.h"

#include "api/account.h"
#include "api/constants.h"
#include "api/lifecycle.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/machine_events.h"
#include "api/plat_net.h"
#include "api/pop_scene.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "base/numbers.h"
#include "features/ranks/panel_ids.h"
#include "features/ranks/rank_events.h"
#include "features/ranks/rank_model.h"
#include "protocol/PlatData/ranks.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/unseen_rewards.h"

using Define::C_Common::RankType;
using Define::C_UILobby::LobbyBtnIDEnum;

static void RequestList(RankType list) { GameApp::Interface().GetNet<IPlatNet>()->ReqGetRankList(list, 0); }

void RankSystem::OnInit() {
  Listen<RankMachineEndEvent>([](const RankMachineEndEvent& event) { kSeasonEnd.Keep(*event.msg); });
  Listen<RankJSEndFlush>([](const RankJSEndFlush&) { kSeasonEnd.MarkSeen(); });
  Lifecycle::At(LifecycleEvent::PlayerChanged, *this, [] { RankModel::Instance().ShowGuide = false; });
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::RankLists, *this, [] {
    if (const auto end = kSeasonEnd.Left()) RankModel::Instance().EndInfo(end);
    for (const RankType type : {RankType::Rank, RankType::BLevelRank, RankType::BuildDream}) RequestList(type);
  });
  Lifecycle::Every(60, SecondOrder::Ranks, *this, [this] {
    if (!IsLocked()) RequestList(RankType::Rank);
  });
  // Saves the rank on entering a machine. Back in the lobby, an arrow shows how it has changed.
  Lifecycle::At(LifecycleEvent::Machine, MachineOrder::Ranks, *this, [this] { UpdateLastRank(RankModel::kLeague); });
  Listen<RspGetRankListEvent>([this](const RspGetRankListEvent& event) {
    if (event.type == RankModel::kLeague && std::exchange(RankModel::Instance().RankLockOpen, false))
      SendEvent<ChangeThemeRankShow>();
  });
  // Loads the league's group if it is missing, for example because the player has just unlocked the league.
  Listen<RankMachineOutPointEvent>([this](const RankMachineOutPointEvent&) {
    if (RankModel::Instance().GetUserRank(RankModel::kLeague, GetModel<IAccountModel>()->UserID()) < 0)
      RequestList(RankType::Rank);
  });
}

bool RankSystem::IsLocked() { return GetSystem<ILobbySystem>()->GetIsLock(LobbyBtnIDEnum::Rank); }

double RankSystem::SectionStoreAdd() {
  const double times = IsLocked() ? 0 : double(Divisions::Rewards(Divisions::Own())->storeAdd);
  return times > 0 ? RoundEven(times - 1, 2) : 0;
}
double RankSystem::SectionBonusAdd() {
  const double times = IsLocked() ? 0 : double(Divisions::Rewards(Divisions::Own())->bonusAdd);
  return times > 0 ? RoundEven(times - 1, 2) : 0;
}

void RankSystem::UpdateLastRank(int rankType) {
  RankModel& ranks = RankModel::Instance();
  ranks.SetLastRank(ranks.GetUserRank(rankType, GetModel<IAccountModel>()->UserID()));
}

bool RankSystem::CheckNewFrame() {
  const auto& end = RankModel::Instance().EndInfo();
  return end && end->rankReward && std::ranges::any_of(end->rankReward->propInfo, [](const auto& prop) {
           return prop->type == 1 && std::ranges::count(Define::C_Common::FrameLst, *prop->propID) > 0;
         });
}

// --- Pop-up at a season's end ---

bool RankSystem::ShowEnd(PopScene popScene) {
  return (popScene == PopScene::Login || popScene == PopScene::BackToLobby) && RankModel::Instance().EndInfo() &&
         GetSystem<ILobbySystem>()->CheckBtnIDExist(LobbyBtnIDEnum::Rank) &&
         LayerManager::OpenPanel(Define::C_Layer::LayerID::UIRank);
}
