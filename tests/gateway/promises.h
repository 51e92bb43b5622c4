#pragma once
// What the rule panels of machines promise, to compare it with what the gateway does.

#include <map>
#include <string>
#include <vector>

// A promise about a number of symbols. "6 COINS. They lock in place ..." promises that six coins start a feature.
struct Promise {
  int symbol = 0;
  int count = 0;
  std::map<int, int> freeGames;  // how many free games are won, by the number of symbols that have landed
  // Spins with one symbol less than a feature needs:
  //   - `less`: number of all such spins
  //   - `inVain`: number of those that started no feature
  int less = 0, inVain = 0;
  // Returns true if `shown` is the symbol of this promise. Coins of all values count as the same symbol.
  bool Has(int shown) const {
    constexpr int kCoins = 2000, kKind = 1000;
    const bool isKind = symbol >= kCoins && (symbol % kKind == 0 || symbol == 3001);
    return isKind ? shown / kKind == symbol / kKind : shown == symbol;
  }
};
// Returns what the rule panel of a machine promises. `machine`: the machine's number, such as "10000".
std::vector<Promise> PromisesOf(const std::string& machine);
