#pragma once

#include <map>

#include "api/config_texts/dream_town.h"
#include "api/seasonal.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "protocol/Rank.msg.h"

namespace PlatEvent {
struct GoodsCfg;
}

// A book at a number of stars.
struct ServerBuildDreamData {
  int cardID = 0, exp = 0, star = 0;
  int totalExp = 0;                        // that the next star needs
  msg::Sub<PlatEvent::GoodsCfg> goodsCfg;  // what that brings; none: nothing more
  int wildAddPoint = 0;                    // that a wild box adds
};
// The next crown of the rank; none from the last one on.
struct ServerBuildDreamRankData {
  std::int64_t totalExp = 0;
  msg::Sub<PlatEvent::GoodsCfg> goodsCfg;
};

// How the player stands in the dream town, as the server told it.
class BuildDreamModel : public AbstractModel, public IBuildDreamModel {
 public:
  using RankList = std::vector<msg::Sub<PlatEvent::UserRankPointsInfo>>;
  static constexpr int kBooks = 6, kStars = 5;
  static constexpr int kRankTown = 7;  // in the texts: the page of the rank
  static constexpr int kFirstBox = 100011, kBoxes = 4, kWildBox = 100015, kRankPoint = 100016;  // goods
  static BuildDreamModel& Instance();

  msg::Sub<PlatEvent::UserDreamTownData>& UserDreamData() override { return userDreamData_; }
  void GuideBit(std::int64_t steps) override;  // of the guide, that he has seen
  std::int64_t GuideBit() const { return userDreamData_ ? *userDreamData_->guideBit : 0; }

  // --- Without an answer or a configuration, neutral values ---
  msg::Sub<PlatEvent::DreamTownCfg> Cfg() const;  // never none
  int Exp(int book) const;                        // books from 0 on
  int Level(int book) const;                      // its stars; 6: all towns are finished
  std::int64_t FreeBoxAt(int book) const;         // when it can be opened, in milliseconds; 0: there is none
  std::int64_t RandomBoxAt() const;
  bool IsFinished() const;  // all towns: the final prize has been paid, and the rank is open

  // --- Books by their numbers, which begin with 1; or a building, as 100 x book + place ---
  const LocalBuildDreamCfg* GetLocalBuildDreamCfg(int cardID) const;  // none until the texts are read
  ServerBuildDreamData GetServerBuildDreamData(int cardID, int star = kNow) const;
  static constexpr int kNow = -1;
  ServerBuildDreamRankData GetDreamTownCrownProgress(std::int64_t points) const;

  int BoxTipGoodsId = 0;                             // of the last box that a spin brought
  RankList RankLst;                                  // his own entry stands at the end once more
  msg::Sub<PlatEvent::UserRankPointsInfo> RankInfo;  // his own; none: he has no place

  void TakeTexts(const BuildDreamConfig& texts);

 private:
  void OnInit() override;
  std::vector<LocalBuildDreamCfg> towns_;
  msg::Sub<PlatEvent::UserDreamTownData> userDreamData_;
};
