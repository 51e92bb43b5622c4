#pragma once

#include <map>

#include "api/game_app.h"
#include "api/guide.h"
#include "features/road/road_config.h"
#include "ui/popup/unseen_rewards.h"

enum class PopScene;

// The features that are unlocked for new players one by one, sorted by the level that unlocks them.
struct RookieSteps {
  std::vector<msg::Sub<PlatEvent::UserNoviceRoadCfg>> steps;

  static RookieSteps Now();
  int Count() const { return int(steps.size()); }
  int Reached(int level) const;  // index of the last step unlocked at this level, or -1 if there is none
  int PlaceOf(int feature) const;
};

// Names and descriptions of the features that new players unlock one by one. The page that shows them is called the
// road.
class RookieModel : public AbstractModel {
 public:
  // returns the texts and the icon of a feature that new players unlock
  const RookieInfoCfg& GetRookieInfoCfg(int rookieID);

 private:
  void OnInit() override;
  std::map<int, RookieInfoCfg> RookieConfig;
};

constexpr int kGiftOfRoad = 12;
// a note on the device that the gift was requested, but hasn't arrived yet
inline constexpr UnseenRewards::News kGiftAsked{"RoadGift"};

class RookieRoadSystem : public AbstractSystem, public IRookieRoadSystem {
 public:
  msg::Sub<PlatEvent::UserNoviceRoadCfg> GetFirstRoadCfg() override;
  void ShowRookieRoadImg(int rookieID, Image& image) override;

  bool ShowOpened(PopScene at);

 private:
  void OnInit() override;
};
