#pragma once
// A hold-and-spin with levels. A dragon that lands merges all coins into one, and starts the next level with three new
// spins.

#include <optional>
#include <span>

#include "rules/cells.h"

namespace DragonSpins {

// Numbers above kNothing are coins: 3005 is worth 5 tenths of the bet.
constexpr int kDragon = 2001, kNothing = 3000;
constexpr int kSpins = 3, kLastLevel = 5;

constexpr bool IsCoin(int symbol) { return symbol > kNothing; }

struct State {
  int level = 0, left = kSpins;
  bool hasSuper = false;  // true until the additional dragon of a super game has appeared
  enum { Spins, GetsDragon, Merges, Ends } next = Spins;
};
// Returns the state while `boards[shown]` is on the screen. `isSuper`: a super game, which has one more dragon.
State StateAt(std::span<const Grid> boards, int shown, bool isSuper);

std::optional<Cell> DragonOn(const Grid& board);
Grid Merged(const Grid& board);  // one coin in the dragon's place, worth as much as all coins together
int Tenths(const Grid& board);   // worth of all coins on the board, in tenths of the bet

}  // namespace DragonSpins
