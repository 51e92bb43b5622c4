#pragma once
// Rules for symbols that break. The symbols above them fall down, and new symbols come from above the board.

#include <functional>
#include <set>

#include "rules/cells.h"

struct Fall {
  int from = 0, to = 0;  // rows; new symbols start above the board, at -1, -2 ...
  bool operator==(const Fall&) const = default;
};
// Lists the falls in a column, beginning with the lowest symbol that falls.
std::vector<Fall> FallsOf(int column, int rows, const std::set<Cell>& broken);

// Returns the board after all falls. `next` returns a new symbol for a column each time that it is called.
Grid Fallen(const Grid& board, const std::set<Cell>& broken, const std::function<int(int column)>& next);
