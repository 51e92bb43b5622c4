#pragma once
// Rules of a small slot machine with three reels and one row. After each spin, the lowest symbol disappears from the
// reels.

#include <array>
#include <cstdint>
#include <span>

namespace FortuneLines {

inline constexpr int kSymbols = 9, kLines = 10, kFirstBoss = 7;

inline int LowestAt(int level) { return level + 1; }
// Returns the symbol's number if all three symbols are equal, or else 0.
inline int LineOf(std::span<const int> items) {
  return items.size() == 3 && items[0] == items[1] && items[1] == items[2] ? items[0] : 0;
}
inline int LevelAfter(int level, int line) { return line == kSymbols || level + 1 >= kSymbols ? 0 : level + 1; }

// What each line pays, in tenths of the player's average bet.
inline constexpr std::array<std::int64_t, kLines> kPays = {10, 20, 30, 40, 50, 60, 80, 120, 150, 180};

}  // namespace FortuneLines
