#pragma once
// Adjacent pieces of gold melt into rectangular blocks. The larger the block, the more each of its cells is worth.

#include "rules/cells.h"

struct GoldBlock {
  Cell at, size;   // the upper left cell, and the numbers of columns and rows
  int tenths = 0;  // worth in tenths of the bet
  bool operator==(const GoldBlock&) const = default;
};
std::vector<GoldBlock> GoldBlocks(const Grid& board);  // 0 in `board`: no gold

// Swaps rows and columns, because messages contain these boards row by row.
Grid Transposed(const Grid& grid);
