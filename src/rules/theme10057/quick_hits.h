#pragma once
// The symbols of machine 10057, and the kinds of its free games.

#include <array>
#include <cstdint>

#include "rules/bits.h"

namespace QuickHits {

constexpr int kWild = 1001, kFirstScatter = 2001, kPlus = 2011, kQuick = 3000, kQuickPlus = 4000;
constexpr bool IsScatter(int symbol) { return symbol >= kFirstScatter && symbol < kFirstScatter + 3; }
constexpr bool IsQuick(int symbol) { return symbol >= kQuick; }
constexpr bool BringsSpin(int symbol) { return symbol == kPlus || symbol >= kQuickPlus; }

// What several "quick hit" symbols win together:
// - 3 or more: the coins printed on them
// - 5 to 10: also a prize
// - 11 or more: also a jackpot
constexpr int kPaysFrom = 3, kPrizeFrom = 5, kJackpotFrom = 11, kMaxHits = 12;
constexpr std::int64_t CoinsOf(int symbol, std::int64_t bet) {
  return IsQuick(symbol) ? bet * (symbol % 1000) / 10 : 0;
}

// The colours of scatters, meters and free games.
enum Colour { Green, Red, Blue };
constexpr int kColours = 3, kCells = 26;
// The server's types of free games, and the colours of each type as bits: 1 green, 2 red, 4 blue.
constexpr std::array<int, 8> kColoursOfType = {0, 1, 4, 2, 5, 3, 6, 7};
constexpr bool Has(int type, int colour) {
  return type > 0 && type < int(kColoursOfType.size()) && HasBit(kColoursOfType[std::size_t(type)], colour);
}
constexpr int TypeOf(int colours) {
  int type = 0;
  while (kColoursOfType[std::size_t(type)] != colours) ++type;
  return type;
}

}  // namespace QuickHits
