#pragma once
// Symbols that break make room: those above them fall, and new ones come from above the board.

#include <functional>
#include <set>

#include "rules/cells.h"

struct Fall {
  int from = 0, to = 0;  // rows; new ones begin at -1, -2 ...
  bool operator==(const Fall&) const = default;
};
// Of one column, from its lowest gap up. What lies below that stays.
std::vector<Fall> FallsOf(int column, int rows, const std::set<Cell>& broken);

// The board afterwards. `next` says what comes into a column from above, one after the other.
Grid Fallen(const Grid& board, const std::set<Cell>& broken, const std::function<int(int column)>& next);
