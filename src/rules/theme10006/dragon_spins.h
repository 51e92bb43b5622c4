#pragma once
// A hold-and-spin with levels. A dragon that lands merges all coins into one, and the next level starts, with all spins
// again. A super game has one more dragon, which comes when no spins are left. The server uses these rules to pay, the
// game to show it.

#include <optional>
#include <span>

#include "rules/cells.h"

namespace DragonSpins {

// Numbers above kNothing are coins. The difference is the coin's worth in tenths of the bet: 3005 pays half a bet.
constexpr int kDragon = 2001, kNothing = 3000;
constexpr int kSpins = 3, kLastLevel = 5;

constexpr bool IsCoin(int symbol) { return symbol > kNothing; }

struct State {
  int level = 0, left = kSpins;
  bool hasSuper = false;  // true: this is a super game, and its additional dragon hasn't come yet
  enum { Spins, GetsDragon, Merges, Ends } next = Spins;
};
// Returns the state while `boards[shown]` is on the screen. `boards` has one board for each spin, one more after each
// dragon that has merged all coins into one, and one with the additional dragon of a super game (`isSuper`).
State StateAt(std::span<const Grid> boards, int shown, bool isSuper);

std::optional<Cell> DragonOn(const Grid& board);
Grid Merged(const Grid& board);  // one coin in the dragon's place, worth as much as all coins together
int Tenths(const Grid& board);   // worth of all its coins

}  // namespace DragonSpins
