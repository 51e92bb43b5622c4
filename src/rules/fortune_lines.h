#pragma once
// Rules of a small slot machine that belongs to the extra bet. It has three reels and one row. After each spin, its
// lowest symbol is removed from the reels. When the highest line is won, all symbols come back.

#include <array>
#include <cstdint>
#include <span>

namespace FortuneLines {

inline constexpr int kSymbols = 9, kLines = 10, kFirstBoss = 7;

inline int LowestAt(int level) { return level + 1; }
// The index of the line won. Three equal symbols win the line of this symbol. All other results win line 0, the lowest
// one.
inline int LineOf(std::span<const int> items) {
  return items.size() == 3 && items[0] == items[1] && items[1] == items[2] ? items[0] : 0;
}
inline int LevelAfter(int level, int line) { return line == kSymbols || level + 1 >= kSymbols ? 0 : level + 1; }

// What each line pays, in tenths of the bet with which the player won the points for this spin.
inline constexpr std::array<std::int64_t, kLines> kPays = {10, 20, 30, 40, 50, 60, 80, 120, 150, 180};

}  // namespace FortuneLines
