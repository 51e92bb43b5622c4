#include "rules/theme10021/tunnels.h"

#include <cstddef>

MineCoin MineCoinOf(int symbol) {
  constexpr int kFirstJackpot = 21, kLastJackpot = 25, kCoins = 3000, kLargeCoins = 4000;
  if (symbol >= kFirstJackpot && symbol <= kLastJackpot) return {.jackpot = symbol - kFirstJackpot};
  if (symbol <= kCoins) return {};
  return {.tenths = symbol - (symbol > kLargeCoins ? kLargeCoins : kCoins)};
}

std::vector<int> Swallow(std::vector<int>& above, std::vector<int>& column, int tunnelRow) {
  std::vector<int> coins;
  if (tunnelRow < 0 || std::size_t(tunnelRow) >= column.size()) return coins;
  while (!above.empty() && MineCoinOf(column[std::size_t(tunnelRow)]).IsCoin()) {
    coins.push_back(column[std::size_t(tunnelRow)]);
    column.erase(column.begin() + tunnelRow);
    column.insert(column.begin(), above.back());
    above.pop_back();
  }
  return coins;
}
