#pragma once
// Rules of the small slot machine of the 3D extra bet, for which the player collects points by spins. It has three
// reels, one row, and the symbols 1 to 9. After each spin, the lowest symbol is removed from the reels. When three
// symbols 9 have won, all symbols come back.

#include <array>
#include <cstdint>
#include <span>

namespace FortuneLines {

inline constexpr int kSymbols = 9, kLines = 10, kFirstBoss = 7;

inline int LowestAt(int level) { return level + 1; }
// The line that a result wins: three symbols 7 win line 7. Results without three equal symbols win line 0, which pays
// least.
inline int LineOf(std::span<const int> items) {
  return items.size() == 3 && items[0] == items[1] && items[1] == items[2] ? items[0] : 0;
}
inline int LevelAfter(int level, int line) { return line == kSymbols || level + 1 >= kSymbols ? 0 : level + 1; }

// What each line pays, in tenths of a bet. The player has collected points for this slot with many spins: the bet is
// their average bet.
inline constexpr std::array<std::int64_t, kLines> kPays = {10, 20, 30, 40, 50, 60, 80, 120, 150, 180};

}  // namespace FortuneLines
