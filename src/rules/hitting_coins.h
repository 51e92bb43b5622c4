#pragma once
// Rules of respins with sticky coins. Each coin that lands makes all earlier coins pay.

#include <span>

#include "rules/cells.h"

struct Hits {
  // Each time that new coins land, all earlier coins pay.
  // - `landed`: cells of the new coins
  // - `paying`: cells of the earlier coins
  std::vector<Cell> landed, paying;
};
Hits HitsOf(std::span<const Grid> boards, int shown);

// What a coin pays, by its symbol:
// - 21 to 25: a jackpot
// - 2999 and 3000: the whole bet
// - 3001 and higher: tenths of the bet, e.g. 15 tenths for 3015
struct HitCoin {
  int tenths = 0, jackpot = -1;
  bool IsCoin() const { return tenths > 0 || jackpot >= 0; }
};
HitCoin HitCoinOf(int symbol);
