#pragma once
// A hold-and-spin in which each coin that lands makes all coins pay that were there before.

#include <span>

#include "rules/cells.h"

struct Hits {
  std::vector<Cell> landed, paying;  // each of the first makes all of the second pay, in the order in which they came
};
Hits HitsOf(std::span<const Grid> boards, int shown);

// 3015 is worth 15 tenths of a bet, 3000 and what has yet to open one bet; 21 is the first jackpot.
struct HitCoin {
  int tenths = 0, jackpot = -1;
  bool IsCoin() const { return tenths > 0 || jackpot >= 0; }
};
HitCoin HitCoinOf(int symbol);
