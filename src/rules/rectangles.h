#pragma once
// Finds rectangles of adjacent symbols, which are shown as one large picture.

#include <span>
#include <utility>

#include "rules/cells.h"

// Returns the upper left cell and the size of each rectangle. `sizes`: the possible sizes, the preferred ones first.
std::vector<std::pair<Cell, Cell>> Rectangles(const Grid& grid, std::span<const Cell> sizes);
