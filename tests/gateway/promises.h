#pragma once
// What a machine's rule panel promises for some symbols at once.

#include <map>
#include <string>
#include <vector>

// "6 COINS. They lock in place ..." beside the picture of a coin: so many bring a feature.
struct Promise {
  int symbol = 0;
  int count = 0;
  std::map<int, int> freeGames;  // that so many win
  int less = 0, inVain = 0;      // spins that showed one less, and those of them that brought nothing
  // Coins have numbers of their own, from thousand to thousand.
  bool Has(int shown) const {
    constexpr int kCoins = 2000, kKind = 1000;
    const bool isKind = symbol >= kCoins && (symbol % kKind == 0 || symbol == 3001);
    return isKind ? shown / kKind == symbol / kKind : shown == symbol;
  }
};
std::vector<Promise> PromisesOf(const std::string& machine);  // "10000"
