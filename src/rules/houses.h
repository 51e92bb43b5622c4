#pragma once
// Frames that grow around the cells of a free game: of straw, of wood, of bricks. When it ends, each becomes a house
// with a prize.

#include <algorithm>
#include <functional>

#include "rules/cells.h"

enum FrameKind { kNoFrame, kStraw, kWood, kBricks };  // their levels

constexpr int Raised(int level) { return std::min(level + 1, int(kBricks)); }

// Messages send boards of such numbers column by column.
template <class Columns>
Grid GridOf(const Columns& columns) {
  Grid grid;
  for (const auto& column : columns) grid.emplace_back(column->values.begin(), column->values.end());
  return grid;
}
template <class Columns>
void Write(Columns& columns, const Grid& grid) {
  columns.clear();
  for (const std::vector<int>& column : grid) {
    columns.emplace_back().ensure();
    columns.back()->values.assign(column.begin(), column.end());
  }
}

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

// A mansion whose rooms hold prizes. Its numbers name them: 3015 is one and a half bets.
namespace Mansion {

enum Reward { Door = 1, Brush, Hammer, MajorRow = 23, GrandRow, MiniRoom = 201, MinorRoom, MajorRoom, GrandRoom };
constexpr int kRooms = 24, kMajorRow = 13, kGrandRow = 18, kScatter = 2001, kHat = 2011, kCoins = 3000;
constexpr bool IsCoins(int reward) { return reward >= kCoins; }

HousePrize PrizeOf(int reward);       // of a house at the end of free games
std::vector<int> RowFrom(int first);  // the places of a row of houses, its jackpot last

// The places that light up, from 1 on, until the light stops: all the lower ones and two of the highest, then `steps`
// more, which come back to the last place again and again.
std::vector<int> LightRun(int last, int steps, const std::function<double()>& chance);

}  // namespace Mansion
