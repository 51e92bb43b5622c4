#pragma once
// The small slot machine of the extra bet, with three reels and one row. Each spin removes the lowest symbol from the
// reels. Once the highest line is won, all symbols are back.

#include <array>
#include <cstdint>
#include <span>

namespace FortuneLines {

inline constexpr int kSymbols = 9, kLines = 10, kFirstBoss = 7;

inline int LowestAt(int level) { return level + 1; }
// The line won: three equal symbols win their own line, all others the first one.
inline int LineOf(std::span<const int> items) {
  return items.size() == 3 && items[0] == items[1] && items[1] == items[2] ? items[0] : 0;
}
inline int LevelAfter(int level, int line) { return line == kSymbols || level + 1 >= kSymbols ? 0 : level + 1; }

// The pay of each line, in tenths of the bet at which the points were won.
inline constexpr std::array<std::int64_t, kLines> kPays = {10, 20, 30, 40, 50, 60, 80, 120, 150, 180};

}  // namespace FortuneLines
