#pragma once

#include <map>

#include "api/config_texts/road.h"
#include "api/game_app.h"
#include "api/guide.h"
#include "ui/popup/untold.h"

enum class PopScene;

// The features of the road, by the level that opens them.
struct RookieSteps {
  std::vector<msg::Sub<PlatEvent::UserNoviceRoadCfg>> steps;

  static RookieSteps Now();
  int Count() const { return int(steps.size()); }
  int Reached(int level) const;  // the last one that is open at that level; -1: none yet
  int PlaceOf(int feature) const;
};

// What those features are called, and what is said of them.
class RookieModel : public AbstractModel, public IRookieModel {
 public:
  const RookieInfoCfg& GetRookieInfoCfg(int rookieID) override;

 private:
  void OnInit() override;
  std::map<int, RookieInfoCfg> RookieConfig;
};

constexpr int kGiftOfRoad = 12;
inline constexpr Untold::News kGiftAsked{"RoadGift"};  // until it comes

class RookieRoadSystem : public AbstractSystem, public IRookieRoadSystem {
 public:
  msg::Sub<PlatEvent::UserNoviceRoadCfg> GetFirstRoadCfg() override;
  void ShowRookieRoadImg(int rookieID, Image& image) override;

  bool ShowOpened(PopScene at);

 private:
  void OnInit() override;
};
