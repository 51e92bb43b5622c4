#pragma once
// Frames around cells in free games, which grow from straw to wood to bricks. At the end, each frame becomes a house
// with a prize.

#include <algorithm>
#include <functional>

#include "rules/cells.h"

enum FrameKind { kNoFrame, kStraw, kWood, kBricks };  // the levels of a frame

constexpr int Raised(int level) { return std::min(level + 1, int(kBricks)); }

// Convert boards of frames from and to messages, which have them column by column.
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

// The prize in a house: tenths of the bet, or a jackpot that is paid `times` times.
struct HousePrize {
  int tenths = 0;
  int jackpot = -1, times = 1;
  bool operator==(const HousePrize&) const = default;
};

namespace WolfHouses {

// The base game's bonus symbols: saws or mansions. On a board of six rows, each of them also acts on the cell three
// rows below.
constexpr int kBonus = 30, kSuperBonus = 31, kScatter = 32;
// In the order in which they act: from the right reel to the left, and from the top down.
std::vector<Cell> Saws(const Grid& reels);
std::vector<Cell> Mansions(const Grid& reels);  // from the left reel to the right
std::vector<int> RowsOf(Cell bringer, int rows);
Grid AfterSaws(const Grid& reels, int rows);  // the frames that the saws leave, up to the right edge

HousePrize PrizeOf(int code);

}  // namespace WolfHouses

// A mansion with a prize in each room. A prize is a number, such as 3015 for one and a half bets.
namespace Mansion {

enum Reward { Door = 1, Brush, Hammer, MajorRow = 23, GrandRow, MiniRoom = 201, MinorRoom, MajorRoom, GrandRoom };
constexpr int kRooms = 24, kMajorRow = 13, kGrandRow = 18, kScatter = 2001, kHat = 2011, kCoins = 3000;
constexpr bool IsCoins(int reward) { return reward >= kCoins; }

HousePrize PrizeOf(int reward);       // `reward`: the prize of a house at the end of free games
std::vector<int> RowFrom(int first);  // the rooms of a row, and its jackpot at the end

// Returns the places (from 1) that light up one after the other: first all low places, then two of the highest, then
// `steps` random ones. `last` comes often among them, as the light stops there.
std::vector<int> LightRun(int last, int steps, const std::function<double()>& chance);

}  // namespace Mansion
