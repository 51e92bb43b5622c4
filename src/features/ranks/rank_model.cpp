#include "features/ranks/rank_model.h"

#include <cmath>

#include "api/json.h"
#include "api/plat_config.h"
#include "api/profile_model.h"
#include "api/storage.h"
#include "base/texts.h"
#include "engine/log.h"
#include "features/ranks/rank_events.h"
#include "features/ranks/ranks_config.h"
#include "protocol/PlatData/ranks.msg.h"
#include "ui/release_manager.h"

using namespace PlatEvent;

static constexpr const char* kSelfRankIdx = "SelfRankIdx";

RankModel& RankModel::Instance() { return dynamic_cast<RankModel&>(*GameApp::Interface().GetModel<IRankModel>()); }

void RankModel::OnInit() {
  ReleaseManager::Instance().LoadJson("RankConfig", {}, [this](const AssetRef<TextAsset>& text) {
    const auto all = GetUtility<IJson>()->Decode<RanksConfig>(text->text);
    if (!all) return;
    for (const LocalRanksCfg& each : all->RanksInfo)
      if (!names_.emplace(each.rank, each).second) LogWarning("error repeat key " + std::to_string(each.rank));
    LogInfo("HandleLocalRanksCfg Finish ");
  });
}

LocalRanksCfg RankModel::GetLocalRanksCfg(int rank) const {
  if (names_.empty()) return {.rank = rank, .name = "Division " + std::to_string(rank)};
  const auto found = names_.find(rank);
  if (found != names_.end()) return found->second;
  return rank < names_.begin()->first ? names_.begin()->second : names_.rbegin()->second;
}

// --- The lists ---

void RankModel::SetRankLst(const msg::Sub<Rsp_GetRankList>& msg) { lists_[msg->rankType] = msg::Clone(*msg); }

std::vector<RankEntry> RankModel::GetRankLst(int rankType) const {
  const auto list = lists_.find(rankType);
  if (list == lists_.end()) return {};
  return list->second->rankInfoList;
}
std::int64_t RankModel::GetRankEndTime(int rankType) {
  const auto list = lists_.find(rankType);
  return list == lists_.end() ? 0 : std::int64_t(list->second->deadLine);
}

int RankModel::GetUserRank(int rankType, std::int64_t userID) {
  const auto list = GetRankLst(rankType);
  const auto place = std::ranges::find(list, userID, [](const RankEntry& each) { return *each->userID; });
  return place == list.end() ? -1 : int(place - list.begin());
}

std::vector<UserRankPointsInfoEx> RankModel::GetThemeRankList(int rankType, std::int64_t userID) {
  constexpr int kRows = 4;
  const auto list = GetRankLst(rankType);
  const int own = GetUserRank(rankType, userID);
  if (own < 0) {
    LogInfo("GetThemeRankList User not found in rank list");
    return {};
  }
  const int first = std::clamp(own - 2, 0, std::max(0, int(list.size()) - kRows));
  std::vector<UserRankPointsInfoEx> around;
  for (int i = first; i < std::min(int(list.size()), first + kRows); ++i)
    around.push_back({.rank = i, .data = list[std::size_t(i)]});
  return around;
}

void RankModel::UpdateRankScore(int rankType, std::int64_t userID, const msg::Sub<RankMachineOutPoint>& msg) {
  const int place = GetUserRank(rankType, userID);
  if (place < 0) return LogInfo("UpdateRankScore User not found in rank list");
  auto& list = lists_[rankType]->rankInfoList;
  list[std::size_t(place)]->score = msg->userPoint;
  std::ranges::stable_sort(list, std::greater(), [](const RankEntry& each) { return *each->score; });
}

// --- The rank that the player saw last ---

static Ref<IStorageSystem> Storage() { return GameApp::Interface().GetSystem<IStorageSystem>(); }

int RankModel::LastRank() const { return Storage()->GetDataByIdOr<std::int32_t>(kSelfRankIdx, -1); }
void RankModel::SetLastRank(int place) {
  if (place < 0) return;
  Storage()->SetDataById(kSelfRankIdx, std::int32_t(place));
  SendEvent<ChangeLastRankEvent>();
}

// --- The divisions ---

namespace Divisions {

msg::Sub<RankMachinePointCfg> Cfg() {
  const auto rankCfg = GameApp::Interface().GetModel<IPlatConfig>()->Section<RankMachinePointCfg>();
  return rankCfg ? rankCfg : msg::Sub<RankMachinePointCfg>(RankMachinePointCfg());
}
int Own() { return std::max(1, GameApp::Interface().GetModel<IProfileModel>()->SectionRank()); }

msg::Sub<RankMachineDanRewardCfg> Rewards(int dan) {
  const auto cfg = Cfg();
  for (const auto& row : cfg->danReward)
    if (row->rankDan == dan) return row;
  return RankMachineDanRewardCfg{.rankDan = dan, .bonusAdd = 1, .storeAdd = 1};
}
msg::Sub<RankDanUpDown> Marks(int dan) {
  const auto cfg = Cfg();
  for (const auto& row : cfg->rankUpDown)
    if (row->dan == dan) return row;
  return RankDanUpDown{.dan = dan, .up = -1, .down = -1};
}
std::vector<msg::Sub<GoodsCfg>> Prize(int dan, int place) {
  const auto cfg = Cfg();
  for (const auto& row : cfg->pointsReward)
    if (row->rankDan == dan && place >= 0 && std::size_t(place) < row->danPointReward.size())
      return row->danPointReward[std::size_t(place)]->goods;
  return {};
}
std::string Percent(double times) { return "+" + TextOf(times > 1 ? std::round((times - 1) * 1000) / 10 : 0.0) + "%"; }

}  // namespace Divisions
