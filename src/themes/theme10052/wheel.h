#pragma once
// The two wheels of this machine:
// - the base game's wheel turns several times, until it stops on START and free games begin
// - the free games' wheel turns once

#include "slot/machine/flights.h"
#include "slot/machine/saved_progress.h"
#include "slot/wheels/wheel_face.h"
#include "slot/wheels/wheel_overlay.h"
#include "themes/theme10052/define.h"

namespace Theme10052 {

class UITheme_10052;

class FairWheel {
 public:
  FairWheel(UITheme_10052& theme, WheelOverlay& room) : theme_(theme), room_(room) {}
  Task<> PlayBase(std::vector<int> results, JackpotWins jackpots, SavedProgress<>& turned);
  Task<> PlayFree(int result, JackpotWins jackpots);
  static AssetRef<Sprite> RestingFace();  // the picture of the wheel while it isn't played
  static AssetRef<Sprite> FreeFace();

 private:
  using Sectors = std::vector<WheelSector>;
  Sectors BaseSectors() const;
  // True if the wheel has stopped on this result as often as the rules allow.
  bool IsUsedUp(int result) const;
  Task<> TurnBase(int result);
  static Task<> Shine();
  Task<> Show(int result, JackpotWins& jackpots);
  Task<> ShowJackpotWin(int result, JackpotWins& jackpots);
  // adds a result that the player has seen before a re-entry, without showing it again
  void Remember(int result, JackpotWins& jackpots);
  Task<> AddCoins(int count);
  int LackingColumn() const;  // returns a random column that still gets coins from the wheel; -1: none

  UITheme_10052& theme_;
  WheelOverlay& room_;
  BalloonFair::Colors burst_ = 0;
  int moreSpins_ = 0, moreCoins_ = 0;  // how often the wheel has won MORE SPINS and MORE COINS
};

}  // namespace Theme10052
