#pragma once
// Both wheels of this machine. The base game's wheel turns several times. It bursts balloons, adds spins and coins to
// the free games, or pays jackpots. Once a result can't be won again, its fields say START instead. The free games
// begin when the wheel stops on START. The free games' wheel turns once.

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
  static AssetRef<Sprite> RestingFace();  // picture of the wheel beside the balloons
  static AssetRef<Sprite> FreeFace();

 private:
  using Sectors = std::vector<WheelSector>;
  Sectors BaseSectors() const;
  // True if the wheel can't win this result again. The result's field then says START: if the wheel stops there, the
  // free games begin.
  bool IsUsedUp(int result) const;
  Task<> TurnBase(int result);
  static Task<> Shine();
  Task<> Show(int result, JackpotWins& jackpots);
  Task<> ShowJackpotWin(int result, JackpotWins& jackpots);
  void Remember(int result, JackpotWins& jackpots);  // counts a result that was shown before a re-entry
  Task<> AddCoins(int count);
  int LackingColumn() const;  // Returns a random column whose bar has yet to get coins from the wheel; -1: none.

  UITheme_10052& theme_;
  WheelOverlay& room_;
  BalloonFair::Colors burst_ = 0;
  int moreSpins_ = 0, moreCoins_ = 0;  // number of times that MORE SPINS and MORE COINS have come up
};

}  // namespace Theme10052
