#pragma once
// Pieces of gold that lie on each other melt into one block, with all that stand beside them. The larger it is, the
// more each of its cells is worth.

#include "rules/cells.h"

struct GoldBlock {
  Cell at, size;   // the upper left cell; columns and rows
  int tenths = 0;  // of the bet
  bool operator==(const GoldBlock&) const = default;
};
std::vector<GoldBlock> GoldBlocks(const Grid& board);  // 0: no gold

// Messages name these boards row by row, and this turns them either way.
Grid Transposed(const Grid& grid);
