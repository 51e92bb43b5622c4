#pragma once
// How much each coin symbol is worth. Most machines use the same numbers for these symbols.

struct BonusCoin {
  int bets = 0;      // worth as a number of bets
  int jackpot = -1;  // index of the jackpot that the coin wins; -1: none
};

// What a coin symbol is worth, by its number:
// - 2000: one bet
// - 2001 to 3000: 1 to 1000 bets
// - from 3001 on: a jackpot; 3001 is the first one
constexpr BonusCoin BonusCoinOf(int symbol) {
  constexpr int kFirstCoin = 2000, kLastCoin = 3000;
  if (symbol < kFirstCoin) return {};
  return symbol > kLastCoin ? BonusCoin{.jackpot = symbol - kLastCoin - 1}
                            : BonusCoin{.bets = symbol == kFirstCoin ? 1 : symbol - kFirstCoin};
}
