#pragma once
// A hold-and-spin in which each coin that lands makes all earlier coins pay.

#include <span>

#include "rules/cells.h"

struct Hits {
  std::vector<Cell> landed, paying;  // each landed coin makes all paying ones pay; both in order of landing
};
Hits HitsOf(std::span<const Grid> boards, int shown);

// 3015 is worth 15 tenths of a bet; 3000, and coins not opened yet, one bet; 21 is the first jackpot.
struct HitCoin {
  int tenths = 0, jackpot = -1;
  bool IsCoin() const { return tenths > 0 || jackpot >= 0; }
};
HitCoin HitCoinOf(int symbol);
