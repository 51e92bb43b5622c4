#pragma once
// The worth of coin symbols, by the numbers that most machines use.

struct BonusCoin {
  int bets = 0;      // worth in bets
  int jackpot = -1;  // index of a jackpot; -1: none
};

// 2001 to 3000 are worth 1 to 1000 bets, 2000 is worth one, and 3001 is the first jackpot.
constexpr BonusCoin BonusCoinOf(int symbol) {
  constexpr int kFirstCoin = 2000, kLastCoin = 3000;
  if (symbol < kFirstCoin) return {};
  return symbol > kLastCoin ? BonusCoin{.jackpot = symbol - kLastCoin - 1}
                            : BonusCoin{.bets = symbol == kFirstCoin ? 1 : symbol - kFirstCoin};
}
