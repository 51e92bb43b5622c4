#pragma once
// The cells of a board, and its symbols.

#include <compare>
#include <vector>

// `x`: the reel, from the left; `y`: the row, from the top. Both from 0.
struct Cell {
  int x = 0, y = 0;
  auto operator<=>(const Cell&) const = default;
};

using Grid = std::vector<std::vector<int>>;  // by column, from the top; 0: empty
