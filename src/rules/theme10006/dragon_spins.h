#pragma once
// A hold-and-spin in levels. A dragon that lands takes all coins into one, and the game goes on a level higher, with
// all spins again. A super game has one dragon more: it comes when the spins have run out. The server plays it to know
// what it pays, the game to show it.

#include <optional>
#include <span>

#include "rules/cells.h"

namespace DragonSpins {

constexpr int kDragon = 2001, kNothing = 3000;  // above: coins, so many tenths of the bet
constexpr int kSpins = 3, kLastLevel = 5;

constexpr bool IsCoin(int symbol) { return symbol > kNothing; }

struct State {
  int level = 0, left = kSpins;
  bool hasSuper = false;  // the one dragon more is still to come
  enum { Spins, GetsDragon, Merges, Ends } next = Spins;
};
// Their list has a board for each spin, for each time that the coins become one, and for the dragon of a super game.
State StateAt(std::span<const Grid> boards, int shown, bool isSuper);

std::optional<Cell> DragonOn(const Grid& board);
Grid Merged(const Grid& board);  // one coin with the worth of all, in the dragon's place
int Tenths(const Grid& board);   // that all its coins are worth

}  // namespace DragonSpins
