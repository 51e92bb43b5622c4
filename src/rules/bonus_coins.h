#pragma once
// Symbols that are worth coins, as most machines number them.

struct BonusCoin {
  int bets = 0;      // how many bets
  int jackpot = -1;  // or which one
};

// 2001 to 3000 are worth 1 to 1000 bets, 2000 is worth one, and 3001 is the first jackpot.
constexpr BonusCoin BonusCoinOf(int symbol) {
  constexpr int kFirst = 2000, kLast = 3000;
  if (symbol < kFirst) return {};
  return symbol > kLast ? BonusCoin{.jackpot = symbol - kLast - 1}
                        : BonusCoin{.bets = symbol == kFirst ? 1 : symbol - kFirst};
}
