#pragma once
// The free games of machine 10056. Rosettes are the scatter symbols that win them: each of the first reels needs a
// rosette or a wild. The player then chooses between few spins on high reels and many spins on low ones.

#include <algorithm>
#include <array>

#include "rules/cells.h"

namespace DrumParade {

constexpr int kReels = 5, kMaxRows = 10;
constexpr int kRed = 30, kGold = 31, kGreen = 32;  // rosettes, the scatter symbols
constexpr int kWild = 1001, kGoldWild = 1002;
constexpr bool IsRosette(int symbol) { return symbol >= kRed && symbol <= kGreen; }
constexpr bool IsWild(int symbol) { return symbol == kWild || symbol == kGoldWild; }

// Returns the number of reels in a row, from the first one on, that have a rosette (scatter symbol) or a wild. 0 if
// none of them has a rosette.
inline int RunOf(const Grid& reels) {
  const auto has = [](const std::vector<int>& reel, auto test) { return std::ranges::any_of(reel, test); };
  const auto end = std::ranges::find_if(
      reels, [&](const auto& reel) { return !has(reel, [](int id) { return IsRosette(id) || IsWild(id); }); });
  const bool isOpen = std::any_of(reels.begin(), end, [&](const auto& reel) { return has(reel, IsRosette); });
  return isOpen ? int(end - reels.begin()) : 0;
}

// Returns for each reel whether it turns longer, because free games are possible. This is so if all reels before it
// have a rosette or a wild. `least`: minimum number of reels before it.
inline std::vector<bool> LateReels(const Grid& reels, int least) {
  std::vector<bool> late(reels.size());
  for (std::size_t reel = std::size_t(least); reel < reels.size(); ++reel)
    late[reel] = RunOf(Grid(reels.begin(), reels.begin() + std::ptrdiff_t(reel))) == int(reel);
  return late;
}

// Free games have four levels, which depend on the colours of the rosettes that have won them:
//  1: only red rosettes
//  2: also golden ones, but no green ones; the reels are higher
//  3: also green ones, but no golden ones; the reels grow with each spin
//  4: golden and green ones, too; the reels are higher, and grow
// The player then chooses a number of spins from `kSpins`. The more spins, the lower the reels.
constexpr int kLevels = 4, kChoices = 4, kMystery = 5;
constexpr std::array<int, kChoices> kSpins = {15, 10, 5, 3};
constexpr bool IsHigh(int level) { return level == 2 || level == 4; }
constexpr bool Grows(int level) { return level >= 3; }
constexpr std::array<int, kChoices> RowsOf(int level) {
  return IsHigh(level) ? std::array{4, 5, 6, 8} : std::array{3, 4, 5, 6};
}

// The server has a single number for a level and the player's choice. The functions below convert it.
constexpr int BoardNumber(int level, int choice) { return kChoices * (level - 1) + choice + 1; }
constexpr int LevelOf(int board) { return std::clamp((board - 1) / kChoices + 1, 1, kLevels); }
constexpr int ChoiceOf(int board) { return std::max(board - 1, 0) % kChoices; }
constexpr int RowsOfBoard(int board) { return RowsOf(LevelOf(board))[std::size_t(ChoiceOf(board))]; }

// Returns the height of each reel in rows. `grown`: heights sent by the server, once a reel has grown.
inline std::vector<int> HeightsOf(int board, const std::vector<int>& grown) {
  std::vector<int> heights(kReels, RowsOfBoard(board));
  for (std::size_t i = 0; i < std::min(grown.size(), heights.size()); ++i)
    heights[i] = std::clamp(grown[i], 1, kMaxRows);
  return heights;
}

}  // namespace DrumParade
