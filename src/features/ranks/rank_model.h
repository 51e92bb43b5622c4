#pragma once

#include <map>

#include "api/config_texts/ranks.h"
#include "api/game_app.h"
#include "api/rank.h"
#include "engine/node.h"
#include "protocol/Rank.msg.h"

namespace PlatEvent {
struct RankDanUpDown;
struct RankMachineDanRewardCfg;
struct RankMachinePointCfg;
}  // namespace PlatEvent

using RankEntry = msg::Sub<PlatEvent::UserRankPointsInfo>;
// One of the players around the player himself; places begin at 0.
struct UserRankPointsInfoEx {
  int rank = 0;
  RankEntry data;
};

// All lists of players that the server ranks, by their kinds, and the league's state.
class RankModel : public AbstractModel, public IRankModel {
 public:
  static RankModel& Instance();
  static constexpr int kLeague = 101;

  void ClearRankEnd() override { endInfo_ = nullptr; }
  msg::Sub<PlatEvent::RankMachineEnd>& EndInfo() override { return endInfo_; }
  void SetRankLst(const msg::Sub<PlatEvent::Rsp_GetRankList>& msg) override;
  void UpdateRankScore(int rankType, std::int64_t userID, const msg::Sub<PlatEvent::RankMachineOutPoint>& msg) override;
  std::int64_t GetRankEndTime(int rankType) override;
  int LastRank() const override;
  int GetUserRank(int rankType, std::int64_t userID) override;

  std::vector<RankEntry> GetRankLst(int rankType) const override;
  void SetLastRank(int place);  // the player has seen it
  // Four places: two above him, his own, and the next; none when he isn't in the list.
  std::vector<UserRankPointsInfoEx> GetThemeRankList(int rankType, std::int64_t userID);
  LocalRanksCfg GetLocalRanksCfg(int rank) const;

  bool ShowGuide = false;  // the league was explained since the game began
  Ref<Node> GuideBtn;      // its label in the machine

 private:
  void OnInit() override;
  std::map<int, msg::Sub<PlatEvent::Rsp_GetRankList>> lists_;
  std::map<int, LocalRanksCfg> names_;
  msg::Sub<PlatEvent::RankMachineEnd> endInfo_;
};

// The rows of the league's configuration for a division; empty ones where the server has none.
namespace Divisions {
msg::Sub<PlatEvent::RankMachinePointCfg> Cfg();
int Own();
msg::Sub<PlatEvent::RankMachineDanRewardCfg> Rewards(int dan);
msg::Sub<PlatEvent::RankDanUpDown> Marks(int dan);
std::vector<msg::Sub<PlatEvent::GoodsCfg>> Prize(int dan, int place);  // from 0 on
std::string Percent(double times);                                     // 1.05: "+5%"
}  // namespace Divisions
