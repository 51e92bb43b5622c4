#pragma once

#include <map>

#include "api/config_texts/dream_town.h"
#include "api/seasonal.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "protocol/Rank.msg.h"

namespace PlatEvent {
struct GoodsCfg;
}

// A town with a number of stars. The server calls towns "books".
struct ServerBuildDreamData {
  int cardID = 0, exp = 0, star = 0;
  int totalExp = 0;                        // points needed for the next star
  msg::Sub<PlatEvent::GoodsCfg> goodsCfg;  // reward of the next star; null: none
  int wildAddPoint = 0;                    // points that a wild box adds
};
// The next crown of the ranking; 0 and null after the last one.
struct ServerBuildDreamRankData {
  std::int64_t totalExp = 0;
  msg::Sub<PlatEvent::GoodsCfg> goodsCfg;
};

// The player's data of the dream town, as received from the server.
class BuildDreamModel : public AbstractModel, public IBuildDreamModel {
 public:
  using RankList = std::vector<msg::Sub<PlatEvent::UserRankPointsInfo>>;
  static constexpr int kBooks = 6, kStars = 5;
  static constexpr int kRankTown = 7;  // number of the ranking's page in the texts
  static constexpr int kFirstBox = 100011, kBoxes = 4, kWildBox = 100015, kRankPoint = 100016;  // IDs of goods
  static BuildDreamModel& Instance();

  msg::Sub<PlatEvent::UserDreamTownData>& UserDreamData() override { return userDreamData_; }
  void GuideBit(std::int64_t steps) override;  // guide steps that the player has seen
  std::int64_t GuideBit() const { return userDreamData_ ? *userDreamData_->guideBit : 0; }

  // --- Player and configuration; 0 or empty before they are received ---
  msg::Sub<PlatEvent::DreamTownCfg> Cfg() const;  // never null
  int Exp(int book) const;                        // `book` counts from 0 here
  int Level(int book) const;                      // number of stars; 6: all towns are finished
  std::int64_t FreeBoxAt(int book) const;         // when the town's daily box is ready, in milliseconds; 0: none
  std::int64_t RandomBoxAt() const;
  bool IsFinished() const;  // all towns are finished: the final prize is paid, and the ranking is open

  // --- By card ID: the book's number from 1, or 100 x book + building ---
  const LocalBuildDreamCfg* GetLocalBuildDreamCfg(int cardID) const;  // null until the texts have been read
  ServerBuildDreamData GetServerBuildDreamData(int cardID, int star = kNow) const;
  static constexpr int kNow = -1;
  ServerBuildDreamRankData GetDreamTownCrownProgress(std::int64_t points) const;

  int BoxTipGoodsId = 0;                             // the last box won by a spin
  RankList RankLst;                                  // the player's own entry is repeated at the end
  msg::Sub<PlatEvent::UserRankPointsInfo> RankInfo;  // the player's own entry; null: not in the ranking

  void TakeTexts(const BuildDreamConfig& texts);

 private:
  void OnInit() override;
  std::vector<LocalBuildDreamCfg> towns_;
  msg::Sub<PlatEvent::UserDreamTownData> userDreamData_;
};
