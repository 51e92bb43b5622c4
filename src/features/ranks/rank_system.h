#pragma once

#include "api/game_app.h"
#include "api/rank.h"

enum class PopScene;

// What the player's division brings, and when the league shows by itself.
class RankSystem : public AbstractSystem, public IRankSystem {
 public:
  static bool CheckNewFrame();  // the season that was settled brings one

  double SectionStoreAdd() override;
  double SectionBonusAdd() override;
  void UpdateLastRank(int rankType) override;

  bool ShowEnd(PopScene at);  // a season that was settled

 private:
  void OnInit() override;
  bool IsLocked();
};

void AddRankParts();  // widgets of the league, also in other screens
