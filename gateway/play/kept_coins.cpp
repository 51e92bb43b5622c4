#include "gateway/play/kept_coins.h"

#include "gateway/play/boards.h"
#include "gateway/play/rng.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"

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
  for (const auto& [at, symbol] : coins) list.push_back(TPosValInfo{.pos = PositionOf(at), .value = symbol});
  return list;
}

std::size_t LandCoins(TWheelInfo& window, const std::vector<std::int32_t>& scatters, const Coins& kept,
                      std::uint64_t oneIn, std::optional<std::size_t> wanted, std::int32_t (*coin)(Rng&), Rng& rng) {
  std::vector<std::int32_t*> places;
  for (int x = 0; x < int(window.reels.size()); ++x) {
    auto& symbols = window.reels[std::size_t(x)]->symbols;
    for (int y = 0; y < int(symbols.size()); ++y)
      if (std::ranges::count(scatters, symbols[std::size_t(y)]) == 0 && !kept.contains({x, y}))
        places.push_back(&symbols[std::size_t(y)]);
  }
  std::ranges::shuffle(places, rng);
  std::size_t coins = 0;
  for (std::size_t i = 0; i < places.size(); ++i) coins += rng() % oneIn == 0;
  coins = std::min(wanted.value_or(coins), places.size());
  for (std::size_t i = 0; i < coins; ++i) *places[i] = coin(rng);
  return coins;
}
