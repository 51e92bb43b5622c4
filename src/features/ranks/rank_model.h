#pragma once

#include <map>

#include "api/game_app.h"
#include "api/rank.h"
#include "engine/node.h"
#include "features/ranks/ranks_config.h"
#include "protocol/Rank.msg.h"

namespace PlatEvent {
struct GoodsCfg;
struct RankDanUpDown;
struct RankMachineDanRewardCfg;
struct RankMachinePointCfg;
}  // namespace PlatEvent

using RankEntry = msg::Sub<PlatEvent::UserRankPointsInfo>;
// A player in the ranking. `rank` counts from 0.
struct UserRankPointsInfoEx {
  int rank = 0;
  RankEntry data;
};

// All rankings from the server, by their types, and the state of the league.
class RankModel : public AbstractModel, public IRankModel {
 public:
  static RankModel& Instance();
  static constexpr int kLeague = 101;

  void ClearRankEnd() override { endInfo_ = nullptr; }
  const msg::Sub<PlatEvent::RankMachineEnd>& EndInfo() const override { return endInfo_; }
  void EndInfo(const msg::Sub<PlatEvent::RankMachineEnd>& end) { endInfo_ = end; }
  void SetRankLst(const msg::Sub<PlatEvent::Rsp_GetRankList>& msg) override;
  void UpdateRankScore(int rankType, std::int64_t userID, const msg::Sub<PlatEvent::RankMachineOutPoint>& msg) override;
  std::int64_t GetRankEndTime(int rankType) override;
  int LastRank() const override;
  int GetUserRank(int rankType, std::int64_t userID) override;

  std::vector<RankEntry> GetRankLst(int rankType) const override;
  void SetLastRank(int place);  // saves the rank that the player has seen
  // Four players for the label in machines: two with better ranks, the player, and the next one. At the ends of the
  // list, the first or the last four. Empty if the player isn't in the list.
  std::vector<UserRankPointsInfoEx> GetThemeRankList(int rankType, std::int64_t userID);
  LocalRanksCfg GetLocalRanksCfg(int rank) const;

  bool ShowGuide = false;  // true: the league's guide has been shown since the game started
  Ref<Node> GuideBtn;      // the league's label in the machine, to which the guide points

 private:
  void OnInit() override;
  std::map<int, msg::Sub<PlatEvent::Rsp_GetRankList>> lists_;
  std::map<int, LocalRanksCfg> names_;
  msg::Sub<PlatEvent::RankMachineEnd> endInfo_;
};

// The league's configuration by division (`dan`). If the server has none, the results are empty.
namespace Divisions {
msg::Sub<PlatEvent::RankMachinePointCfg> Cfg();
int Own();
msg::Sub<PlatEvent::RankMachineDanRewardCfg> Rewards(int dan);
msg::Sub<PlatEvent::RankDanUpDown> Marks(int dan);
std::vector<msg::Sub<PlatEvent::GoodsCfg>> Prize(int dan, int place);  // `place` counts from 0
std::string Percent(double times);                                     // such as "+5%" for 1.05
}  // namespace Divisions
