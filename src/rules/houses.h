#pragma once
// Rules of free games in which cells get frames. Straw frames become wood, and then bricks. At the end, each frame
// becomes a house with a prize.

#include <algorithm>
#include <functional>

#include "rules/cells.h"

enum FrameKind { kNoFrame, kStraw, kWood, kBricks };  // what a frame is made of; kNoFrame: the cell has no frame

constexpr int Raised(int level) { return std::min(level + 1, int(kBricks)); }

// These functions convert a board of frames from and to messages.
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

// The prize in a house: tenths of the bet, or a jackpot that is won `times` times.
struct HousePrize {
  int tenths = 0;
  int jackpot = -1, times = 1;
  bool operator==(const HousePrize&) const = default;
};

namespace WolfHouses {

constexpr int kBonus = 30, kSuperBonus = 31, kScatter = 32;
// Returns the cells of the bonus symbols that improve frames ("saws"), in the order in which they act: from the right
// reel to the left, and on each reel from the top.
std::vector<Cell> Saws(const Grid& reels);
// Returns the cells of all bonus symbols. In some free games, mansions are built on these cells.
std::vector<Cell> Mansions(const Grid& reels);
// Returns the rows in which a bonus symbol counts. The reels have three rows. A board with six rows has two halves, and
// the symbol counts in both.
std::vector<int> RowsOf(Cell bringer, int rows);
// Returns the FrameKind of each cell after all bonus symbols ("saws") have acted. A saw improves the frame of its own
// cell and those of all cells to the right.
Grid AfterSaws(const Grid& reels, int rows);

HousePrize PrizeOf(int code);

}  // namespace WolfHouses

// Rules of a mansion that has a prize in each room. Prizes above kCoins are coins: 3015 pays 15 tenths of the bet.
namespace Mansion {

enum Reward { Door = 1, Brush, Hammer, MajorRow = 23, GrandRow, MiniRoom = 201, MinorRoom, MajorRoom, GrandRoom };
constexpr int kRooms = 24, kMajorRow = 13, kGrandRow = 18, kScatter = 2001, kHat = 2011, kCoins = 3000;
constexpr bool IsCoins(int reward) { return reward >= kCoins; }

HousePrize PrizeOf(int reward);  // converts a prize's number, such as 3015, into coins or a jackpot
// Returns the rooms in one row of the mansion. `first`: the row's first room, kMajorRow or kGrandRow.
std::vector<int> RowFrom(int first);

// A light jumps from room to room, and stops at the room `last`. Returns the rooms before the stop, in order.
std::vector<int> LightRun(int last, int steps, const std::function<double()>& chance);

}  // namespace Mansion
