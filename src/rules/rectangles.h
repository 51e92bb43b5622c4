#pragma once
// Finds adjacent symbols that one picture covers.

#include <span>
#include <utility>

#include "rules/cells.h"

// Position and size of each picture. Earlier sizes are preferred, then positions further up, then further left.
std::vector<std::pair<Cell, Cell>> Rectangles(const Grid& grid, std::span<const Cell> sizes);
