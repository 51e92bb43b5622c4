#pragma once
// The cells of a machine's board, and the symbols in them.

#include <compare>
#include <vector>

// A cell of a board. `x` is the reel, counted from the left, and `y` is the row, counted from the top. Both begin at 0.
struct Cell {
  int x = 0, y = 0;
  auto operator<=>(const Cell&) const = default;
};

// A board's symbols: a list for each column, from the top; 0: an empty cell.
using Grid = std::vector<std::vector<int>>;
