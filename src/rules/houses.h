#pragma once
// Frames that grow around the cells of a free game: of straw, of wood, of bricks. When it ends, each becomes a house
// with a prize.

#include <algorithm>

#include "rules/cells.h"

enum FrameKind { kNoFrame, kStraw, kWood, kBricks };  // their levels

constexpr int Raised(int level) { return std::min(level + 1, int(kBricks)); }

// What a house holds: tenths of the bet, or a jackpot so many times.
struct HousePrize {
  int tenths = 0;
  int jackpot = -1, times = 1;
  bool operator==(const HousePrize&) const = default;
};

namespace WolfHouses {

// The base game's board has saws and mansions on the cells of its bonus symbols. On a board of six rows each acts also
// three rows below.
constexpr int kBonus = 30, kSuperBonus = 31, kScatter = 32;
std::vector<Cell> Saws(const Grid& reels);      // the rightmost acts first, and of a reel the highest
std::vector<Cell> Mansions(const Grid& reels);  // from the left
std::vector<int> RowsOf(Cell bringer, int rows);
Grid AfterSaws(const Grid& reels, int rows);  // the frames that they leave, each to the right edge

HousePrize PrizeOf(int code);

}  // namespace WolfHouses
