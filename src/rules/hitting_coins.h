#pragma once
// Rules of respins in which coins stay on the board. Each coin that lands makes all earlier coins pay.

#include <span>

#include "rules/cells.h"

struct Hits {
  // Cells of coins:
  // - `landed`: the coins that landed last
  // - `paying`: all earlier coins, which pay now
  std::vector<Cell> landed, paying;
};
Hits HitsOf(std::span<const Grid> boards, int shown);

// What a coin pays, by its symbol:
// - 3015: 15 tenths of a bet
// - 3000: a whole bet
// - 2999: a whole bet; the coin isn't opened yet
// - 21: the first jackpot
struct HitCoin {
  int tenths = 0, jackpot = -1;
  bool IsCoin() const { return tenths > 0 || jackpot >= 0; }
};
HitCoin HitCoinOf(int symbol);
