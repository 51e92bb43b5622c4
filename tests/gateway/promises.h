#pragma once
// Promises on the rule panels of machines.

#include <map>
#include <string>
#include <vector>

// A promise for some symbols: "6 COINS. They lock in place ..." beside a coin's picture means that six coins start a
// feature.
struct Promise {
  int symbol = 0;
  int count = 0;
  std::map<int, int> freeGames;  // number of free games by number of symbols
  int less = 0, inVain = 0;      // spins with one symbol less; those of them without a feature
  // A coin stands for all symbols of its thousand: 2000 for 2000 to 2999.
  bool Has(int shown) const {
    constexpr int kCoins = 2000, kKind = 1000;
    const bool isKind = symbol >= kCoins && (symbol % kKind == 0 || symbol == 3001);
    return isKind ? shown / kKind == symbol / kKind : shown == symbol;
  }
};
std::vector<Promise> PromisesOf(const std::string& machine);  // "10000"
