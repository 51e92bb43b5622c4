#pragma once
// Broken symbols make room: those above them fall down, and new ones come from above the board.

#include <functional>
#include <set>

#include "rules/cells.h"

struct Fall {
  int from = 0, to = 0;  // rows; new symbols start at -1, -2 ...
  bool operator==(const Fall&) const = default;
};
// The falls in a column, from its lowest gap upwards. Symbols below that gap stay.
std::vector<Fall> FallsOf(int column, int rows, const std::set<Cell>& broken);

// The board after the falls. `next` returns the new symbols of a column, one at a time.
Grid Fallen(const Grid& board, const std::set<Cell>& broken, const std::function<int(int column)>& next);
