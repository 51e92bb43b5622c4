#pragma once
// How much coin symbols are worth. Most machines use these symbol numbers.

struct BonusCoin {
  int bets = 0;      // worth as a number of bets
  int jackpot = -1;  // index of the jackpot that the coin wins; -1: none
};

// Symbols 2001 to 3000 are worth 1 to 1000 bets. Symbol 2000 is worth one bet. Symbols from 3001 on win a jackpot; 3001
// wins the first one.
constexpr BonusCoin BonusCoinOf(int symbol) {
  constexpr int kFirstCoin = 2000, kLastCoin = 3000;
  if (symbol < kFirstCoin) return {};
  return symbol > kLastCoin ? BonusCoin{.jackpot = symbol - kLastCoin - 1}
                            : BonusCoin{.bets = symbol == kFirstCoin ? 1 : symbol - kFirstCoin};
}
