#pragma once

#include "api/game_app.h"
#include "api/rank.h"
#include "ui/popup/unseen_rewards.h"

enum class PopScene;

// The league: a ranking of players, which starts again each season.
class RankSystem : public AbstractSystem, public IRankSystem {
 public:
  static constexpr UnseenRewards::SeasonEnd<PlatEvent::RankMachineEnd> kSeasonEnd{"LeagueEnd"};
  static bool CheckNewFrame();  // true if the player has won a new picture frame in the last season

  double SectionStoreAdd() override;
  double SectionBonusAdd() override;
  void UpdateLastRank(int rankType) override;

  bool ShowEnd(PopScene at);  // opens the results of an ended season; returns false if there are none to show

 private:
  void OnInit() override;
  bool IsLocked();
};

void AddRankParts();  // registers the league's widgets, which other pages use, too
