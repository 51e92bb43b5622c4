#pragma once
// Places on a board, and what stands on them.

#include <compare>
#include <vector>

// The reel from the left, the row from the top.
struct Cell {
  int x = 0, y = 0;
  auto operator<=>(const Cell&) const = default;
};

using Grid = std::vector<std::vector<int>>;  // by column, from the top; 0: empty
