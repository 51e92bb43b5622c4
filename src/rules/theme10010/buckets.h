#pragma once
// Machine 10010 has three buckets. Each full bucket improves the free games:
//  red: gold buffaloes turn other symbols into buffaloes
//  green: bags land, and are opened at the end
//  purple: more rows are visible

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
constexpr int ColourOf(int coin) { return coin - kCoin - 1; }  // 0 to 2; -1: a coin without a colour

// The reels have six rows, of which the lower four are visible. In some free games, more are visible: kVisibleRows.
constexpr int kReels = 5, kRows = 6, kFewRows = 4;
constexpr int kVisibleRows[kReels] = {4, 5, 6, 5, 4};
constexpr bool Sees(Cell at, bool hasMoreRows) {
  return at.y >= kRows - (hasMoreRows ? kVisibleRows[std::size_t(at.x)] : kFewRows);
}

// Numbers of collected gold buffaloes at which one more symbol turns into a buffalo.
constexpr int kLevels[] = {4, 7, 13, 15};
constexpr int LevelOf(int buffaloes) {
  return int(std::ranges::count_if(kLevels, [=](int needed) { return needed <= buffaloes; }));
}
constexpr int Become(int symbol, int buffaloes) {
  return symbol > kBuffalo && symbol <= kBuffalo + LevelOf(buffaloes) ? kBuffalo : symbol;
}

// Number of bags collected in the free games. The player opens them at the end.
struct Bags {
  int green = 0, gold = 0;
  int Count() const { return green + gold; }
  bool operator==(const Bags&) const = default;
};
constexpr Bags PageOf(Bags all, int shown) {
  constexpr int kMaxGreen = 8;
  const int green = std::clamp(all.green - shown, 0, kMaxGreen);
  const int gold = all.gold - std::max(shown - all.green, 0);
  return {green, std::clamp(gold, 0, kMaxGreen - green)};
}
// Returns the index of the last opened bag's prize in the server's list. The list begins with the prizes of green bags.
// - `shown`: number of bags on earlier pages
// - `opened`: places of the bags opened on this page
inline int PrizeOf(Bags all, int shown, std::span<const int> opened) {
  const Bags page = PageOf(all, shown);
  const auto isGreen = [&](int place) { return place < page.green; };
  const bool isOfGreen = isGreen(opened.back());
  const int before = int(std::ranges::count(opened.first(opened.size() - 1), isOfGreen, isGreen));
  return isOfGreen ? std::min(shown, all.green) + before : std::max(shown, all.green) + before;
}

// Returns the ID of the reel strips for free games. `isRed`, `isGreen`: true if the bucket of this colour was full.
constexpr int StripsFor(bool isRed, bool isGreen, int buffaloes) {
  const bool collects = isRed && LevelOf(buffaloes) < int(std::size(kLevels));
  return collects && isGreen ? 1011 : isGreen ? 1012 : collects ? 1013 : 1014;
}

}  // namespace Buckets
