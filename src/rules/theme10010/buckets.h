#pragma once
// Machine 10010: what its three buckets bring when they are full. Gold buffaloes make other symbols buffaloes, bags are
// opened at the end of the free games, and more rows are seen.

#include <algorithm>
#include <cstdint>
#include <span>

#include "rules/cells.h"

namespace Buckets {

enum Colour { Red, Green, Purple };
constexpr int kColours = 3, kFull = 12;
constexpr int kBuffalo = 1, kWild = 1001, kCoin = 2000, kGoldBuffalo = 2010, kBag = 2011, kGoldBag = 2012;
constexpr bool IsCoin(int symbol) { return symbol >= kCoin && symbol <= kCoin + kColours; }
constexpr bool IsBag(int symbol) { return symbol == kBag || symbol == kGoldBag; }
constexpr int ColourOf(int coin) { return coin - kCoin - 1; }  // -1: a plain one

// The free games' reels have six rows. Without more of them the lower four are seen.
constexpr int kReels = 5, kRows = 6, kFewRows = 4;
constexpr int kSeen[kReels] = {4, 5, 6, 5, 4};
constexpr bool Sees(Cell at, bool hasMoreRows) {
  return at.y >= kRows - (hasMoreRows ? kSeen[std::size_t(at.x)] : kFewRows);
}

// So many gold buffaloes make the symbols 2, 3, 4 and 5 buffaloes.
constexpr int kLevels[] = {4, 7, 13, 15};
constexpr int LevelOf(int buffaloes) {
  return int(std::ranges::count_if(kLevels, [=](int needed) { return needed <= buffaloes; }));
}
constexpr int Become(int symbol, int buffaloes) {
  return symbol > kBuffalo && symbol <= kBuffalo + LevelOf(buffaloes) ? kBuffalo : symbol;
}

// Bags lie on pages, the green ones first. Each kind has its prizes in the order in which it is opened.
struct Bags {
  int green = 0, gold = 0;
  int Count() const { return green + gold; }
  bool operator==(const Bags&) const = default;
};
constexpr Bags PageOf(Bags all, int shown) {
  constexpr int kMost = 8;
  const int green = std::clamp(all.green - shown, 0, kMost);
  const int gold = all.gold - std::max(shown - all.green, 0);
  return {green, std::clamp(gold, 0, kMost - green)};
}
// Which prize the last one of `opened` holds. These are places on a page that begins behind `shown` bags.
inline int PrizeOf(Bags all, int shown, std::span<const int> opened) {
  const Bags page = PageOf(all, shown);
  const auto isGreen = [&](int place) { return place < page.green; };
  const bool isOfGreen = isGreen(opened.back());
  const int before = int(std::ranges::count(opened.first(opened.size() - 1), isOfGreen, isGreen));
  return isOfGreen ? std::min(shown, all.green) + before : std::max(shown, all.green) + before;
}

// Which strips serve the features: with all levels reached gold buffaloes are needed no longer.
constexpr int StripsFor(bool red, bool green, int buffaloes) {
  const bool collects = red && LevelOf(buffaloes) < int(std::size(kLevels));
  return collects && green ? 1011 : green ? 1012 : collects ? 1013 : 1014;
}

}  // namespace Buckets
