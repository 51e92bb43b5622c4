#pragma once
// Four saucers count the wilds of their colour, and later bring all of them to the reels.

#include <algorithm>
#include <array>
#include <cstdint>
#include <utility>

#include "rules/cells.h"

namespace Saucers {

enum Colour { Blue, Purple, Red, Gold, kColours };  // in the server's order
constexpr std::array kWilds = {1001, 1006, 1007, 1008};
// 2001 to 2004 are scatters, which win free games. The scatter on the last reel decides which free games.
constexpr int kPlanet = 2001, kLastSign = 2004;
// Free games need scatters on the last reel, and on at least this number of other reels.
constexpr int kPromised = 2;

constexpr bool IsWild(int symbol) { return std::ranges::count(kWilds, symbol) != 0; }
constexpr int ColourOf(int wild) { return int(std::ranges::find(kWilds, wild) - kWilds.begin()) % kColours; }
constexpr bool IsSign(int symbol) { return symbol >= kPlanet && symbol <= kLastSign; }

// Free games are purple, red or gold. Returns the colour of those that the reels win; Blue: none.
inline Colour GamesOn(const Grid& reels) {
  const auto has = [](const std::vector<int>& reel) { return std::ranges::any_of(reel, IsSign); };
  if (reels.size() < 2 || std::ranges::count_if(reels.begin(), reels.end() - 1, has) < kPromised) return Blue;
  const auto sign = std::ranges::find_if(reels.back(), IsSign);
  return sign == reels.back().end() ? Blue : Colour(std::max(*sign - kPlanet, int(Purple)));
}

// Reads how many wilds each saucer has counted at a bet. Each row of the message is for one bet.
template <class Info>
std::array<int, kColours> CountsAt(const Info& info, std::int64_t bet) {
  std::array<int, kColours> counts{};
  const auto read = [&](Colour colour, const auto& rows) {
    bool isFirst = true;
    for (const auto& row : rows)
      if (std::exchange(isFirst, false) || row->bet == bet) counts[colour] = row->wildNum;
  };
  read(Blue, info.blueWildNum), read(Purple, info.purpleWildNum);
  read(Red, info.redWildNum), read(Gold, info.goldWildNum);
  return counts;
}

}  // namespace Saucers
