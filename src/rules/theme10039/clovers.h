#pragma once
// Clovers on a winning line. On the fourth reel they multiply the win, on the fifth they win a jackpot.

#include <cstdint>
#include <span>

#include "rules/cells.h"

constexpr int kTimesReel = 3, kJackpotReel = 4;
constexpr int TimesOfClover(int symbol) { return symbol > 1001 && symbol <= 1008 ? symbol - 1000 : 1; }
constexpr int JackpotOfClover(int symbol) { return symbol > 3000 && symbol <= 3005 ? symbol - 3001 : -1; }
// True if this clover can change a win: a multiplier on the fourth reel, or a jackpot on the fifth.
constexpr bool IsActive(Cell at, int symbol) {
  return (at.x == kTimesReel && TimesOfClover(symbol) > 1) || (at.x == kJackpotReel && JackpotOfClover(symbol) >= 0);
}

struct LineWin {
  int line = 0;            // number of the payline, from 1 on
  std::int64_t coins = 0;  // the line's win, without what clovers add
};
struct CloverPrize {
  Cell at;
  std::int64_t coins = 0;  // coins that the clover adds to the win
  int jackpot = -1;
};
// Returns what each clover on a winning line adds to the win.
// - `lines`: the row of each payline on each reel
// - `winning`: the cells of all winning lines
std::vector<CloverPrize> CloverPrizes(const Grid& reels, std::span<const std::vector<int>> lines,
                                      std::span<const LineWin> wins, std::span<const Cell> winning);
