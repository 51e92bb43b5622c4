#pragma once
// The fifteen prizes above the reels of machine 10062. Flask symbols win prizes if zombies on the reels come alive.

#include <cstdint>

#include "rules/cells.h"

namespace ZombieLab {

constexpr int kScatter = 30, kAlive = 31, kPower = 32, kWild = 1001, kJackpotFlask = 1002, kCoinFlask = 1003;
// Nine of the fifteen prizes are coins, worth these tenths of the bet. The other six prizes are jackpots.
constexpr int kTenths[] = {10, 15, 20, 25, 30, 40, 50, 70, 100};
constexpr int kAmounts = int(std::size(kTenths)), kJackpots = 6, kPrizes = kAmounts + kJackpots;
constexpr std::int64_t AmountOf(int prize, std::int64_t bet, int times = 1) {
  return bet * kTenths[prize] / 10 * times;
}
constexpr int kSteps = 7;  // number of steps until the meter is full, which brings super free games

constexpr bool IsAlive(int symbol) { return symbol == kAlive; }
constexpr bool IsFlask(int symbol) { return symbol > kWild; }  // plain wilds take no prizes

// Returns the cells whose symbols pass `test`, reel by reel, and from the top on each reel.
inline std::vector<Cell> CellsOf(const Grid& reels, bool (*test)(int symbol)) {
  std::vector<Cell> cells;
  for (int x = 0; x < int(reels.size()); ++x)
    for (int y = 0; y < int(reels[std::size_t(x)].size()); ++y)
      if (test(reels[std::size_t(x)][std::size_t(y)])) cells.push_back({x, y});
  return cells;
}

}  // namespace ZombieLab
