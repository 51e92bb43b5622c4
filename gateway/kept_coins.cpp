#include "gateway/kept_coins.h"

using namespace Slot2;

Coins CoinsOn(const TWheelInfo& wheel, bool (*isCoin)(int symbol)) {
  Coins coins;
  for (int x = 0; x < int(wheel.reels.size()); ++x) {
    const auto& symbols = wheel.reels[std::size_t(x)]->symbols;
    for (int y = 0; y < int(symbols.size()); ++y)
      if (isCoin(symbols[std::size_t(y)])) coins[{x, y}] = symbols[std::size_t(y)];
  }
  return coins;
}

Coins CoinsIn(const std::vector<msg::Sub<TPosValInfo>>& list) {
  Coins coins;
  for (const auto& coin : list) coins[{coin->pos->x, coin->pos->y}] = coin->value;
  return coins;
}

std::vector<msg::Sub<TPosValInfo>> ListOf(const Coins& coins) {
  std::vector<msg::Sub<TPosValInfo>> list;
  for (const auto& [at, symbol] : coins)
    list.push_back(TPosValInfo{.pos = TPosition{.x = at.x, .y = at.y}, .value = symbol});
  return list;
}
