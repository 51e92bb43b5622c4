#pragma once
// Finds rectangles of adjacent symbols, which are shown as one large picture.

#include <span>
#include <utility>

#include "rules/cells.h"

// Covers the grid's cells that aren't 0 with rectangles. Returns each rectangle's upper left cell and size. `sizes`:
// the allowed sizes, the preferred ones first.
std::vector<std::pair<Cell, Cell>> Rectangles(const Grid& grid, std::span<const Cell> sizes);
