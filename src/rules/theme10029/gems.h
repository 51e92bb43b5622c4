#pragma once
// Groups of adjacent gems, which pay by their number and colour.

#include <cstdint>
#include <set>

#include "rules/cells.h"

constexpr int kFirstGem = 16, kLastGem = 19;
constexpr std::size_t kMinGroupSize = 6;  // number of gems in the smallest group that pays

std::int64_t GemPay(std::int64_t bet, int gem, std::size_t count);
std::vector<std::vector<Cell>> GemGroups(const Grid& board);

// One side of a cell, for the outline of a group. `at`: the middle of the side, in half cells from the board's corner.
struct Side {
  Cell at;
  bool isInner = false;  // true: the side lies between two cells of the group
  bool IsUpright() const { return at.y % 2 != 0; }
  bool operator==(const Side&) const = default;
};
std::vector<Side> SidesOf(const std::vector<Cell>& group);
Cell MiddleOf(const std::vector<Cell>& group);  // returns the group's cell that is nearest to the centre of the group
