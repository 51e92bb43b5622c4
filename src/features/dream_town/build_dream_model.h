#pragma once

#include <map>

#include "features/dream_town/town_config.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "protocol/Rank.msg.h"

namespace PlatEvent {
struct GoodsCfg;
}

// Data of a town with a certain number of stars. The server calls towns "books", and the texts call them "cards".
struct ServerBuildDreamData {
  int cardID = 0, exp = 0, star = 0;
  int totalExp = 0;                        // the value of `exp` that wins the next star
  msg::Sub<PlatEvent::GoodsCfg> goodsCfg;  // reward of the next star; null: it has none
  int wildAddPoint = 0;                    // points that a wild box brings if the player chooses this town
};
// The ranking's next prize for the player (a "crown"), and the points needed for it.
// Both are empty if the player has won all crowns.
struct ServerBuildDreamRankData {
  std::int64_t totalExp = 0;
  msg::Sub<PlatEvent::GoodsCfg> goodsCfg;
};

// The player's towns. The server calls them "books".
class BuildDreamModel : public AbstractModel {
 public:
  using RankList = std::vector<msg::Sub<PlatEvent::UserRankPointsInfo>>;
  static constexpr int kBooks = 6, kStars = 5;
  static constexpr int kRankTown = 7;  // the texts list the ranking's page as a seventh town
  // IDs of goods. There are kBoxes kinds of boxes, with the IDs from kFirstBox on.
  static constexpr int kFirstBox = 100011, kBoxes = 4, kWildBox = 100015, kRankPoint = 100016;
  static BuildDreamModel& Instance();

  msg::Sub<PlatEvent::UserDreamTownData>& UserDreamData() { return userDreamData_; }
  void GuideBit(std::int64_t steps);  // `steps`: number of guide steps seen; no bits, in spite of the name
  std::int64_t GuideBit() const { return userDreamData_ ? *userDreamData_->guideBit : 0; }

  // --- Player and configuration; 0 or empty until the server has sent them ---
  msg::Sub<PlatEvent::DreamTownCfg> Cfg() const;  // never null, but empty until the server has sent it
  int Exp(int book) const;    // points toward the town's next star; `book`: the town's index, from 0
  int Level(int book) const;  // number of the town's stars, up to 5; 6 if all towns are finished
  // time in milliseconds at which the town's daily box is ready; 0: the town has none
  std::int64_t FreeBoxAt(int book) const;
  std::int64_t RandomBoxAt() const;
  bool IsFinished() const;  // true: all towns have all stars, so the final prize is paid, and the ranking is open

  // --- By card ID: that of a town is 1 to 6; that of a building is 100 x town + building ---
  const LocalBuildDreamCfg* GetLocalBuildDreamCfg(int cardID) const;  // null until the game has loaded the texts
  ServerBuildDreamData GetServerBuildDreamData(int cardID, int star = kNow) const;
  static constexpr int kNow = -1;
  ServerBuildDreamRankData GetDreamTownCrownProgress(std::int64_t points) const;

  int BoxTipGoodsId = 0;  // ID of the last box won by a spin, which the tip beside the reels shows
  RankList RankLst;       // the season's ranking; its last entry is a copy of the player's own entry
  msg::Sub<PlatEvent::UserRankPointsInfo> RankInfo;  // the player's own entry; null: the player isn't in the ranking

  void TakeTexts(const BuildDreamConfig& texts);

 private:
  void OnInit() override;
  std::vector<LocalBuildDreamCfg> towns_;
  msg::Sub<PlatEvent::UserDreamTownData> userDreamData_;
};
