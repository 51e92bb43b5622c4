#pragma once
// Finds rectangles of adjacent symbols, which are shown as one large picture.

#include <span>
#include <utility>

#include "rules/cells.h"

// Returns the upper left cell and the size of each rectangle. `sizes` are the possible sizes; the first ones are tried
// first. Each size is searched row by row from the top, and from left to right.
std::vector<std::pair<Cell, Cell>> Rectangles(const Grid& grid, std::span<const Cell> sizes);
