#pragma once
// The free games of machine 10056. The player chooses between few spins on high reels and many spins on low ones.

#include <algorithm>
#include <array>

#include "rules/cells.h"

namespace DrumParade {

constexpr int kReels = 5, kMaxRows = 10;
constexpr int kRed = 30, kGold = 31, kGreen = 32;  // rosettes, the scatter symbols
constexpr int kWild = 1001, kGoldWild = 1002;
constexpr bool IsRosette(int symbol) { return symbol >= kRed && symbol <= kGreen; }
constexpr bool IsWild(int symbol) { return symbol == kWild || symbol == kGoldWild; }

// Returns on how many adjacent reels scatters (rosettes) have landed, from the first reel on. Wilds count as scatters,
// but at least one real scatter is needed.
inline int RunOf(const Grid& reels) {
  const auto has = [](const std::vector<int>& reel, auto test) { return std::ranges::any_of(reel, test); };
  const auto end = std::ranges::find_if(
      reels, [&](const auto& reel) { return !has(reel, [](int id) { return IsRosette(id) || IsWild(id); }); });
  const bool isOpen = std::any_of(reels.begin(), end, [&](const auto& reel) { return has(reel, IsRosette); });
  return isOpen ? int(end - reels.begin()) : 0;
}

// Anticipation: a reel turns longer if all reels before have a scatter or a wild. `least`: index of the first reel that
// may turn longer.
inline std::vector<bool> LateReels(const Grid& reels, int least) {
  std::vector<bool> late(reels.size());
  for (std::size_t reel = std::size_t(least); reel < reels.size(); ++reel)
    late[reel] = RunOf(Grid(reels.begin(), reels.begin() + std::ptrdiff_t(reel))) == int(reel);
  return late;
}

// Free games have four levels, by the colours of the rosettes (scatters) that have won them:
// - 1: only red
// - 2: also gold; the reels are higher
// - 3: also green; the reels grow with each spin
// - 4: also gold and green; the reels are higher, and grow
constexpr int kLevels = 4, kChoices = 4, kMystery = 5;
constexpr std::array<int, kChoices> kSpins = {15, 10, 5, 3};
constexpr bool IsHigh(int level) { return level == 2 || level == 4; }
constexpr bool Grows(int level) { return level >= 3; }
constexpr std::array<int, kChoices> RowsOf(int level) {
  return IsHigh(level) ? std::array{4, 5, 6, 8} : std::array{3, 4, 5, 6};
}

// The server combines a level and the player's choice into one number. These functions convert it.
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
