#pragma once
// Rules of respins in which coins stay on the board. Each coin that lands makes all earlier coins pay.

#include <span>

#include "rules/cells.h"

struct Hits {
  // `landed`: cells of the coins that landed last. `paying`: cells of all earlier coins. Each coin that lands makes all
  // earlier coins pay once.
  std::vector<Cell> landed, paying;
};
Hits HitsOf(std::span<const Grid> boards, int shown);

// What a coin is worth, in tenths of a bet, or which jackpot it wins. Symbol 3015 is worth 15 tenths. Symbol 3000 is
// worth a whole bet, and so is 2999, a coin that isn't opened yet. Symbol 21 wins the first jackpot.
struct HitCoin {
  int tenths = 0, jackpot = -1;
  bool IsCoin() const { return tenths > 0 || jackpot >= 0; }
};
HitCoin HitCoinOf(int symbol);
