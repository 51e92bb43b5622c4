#pragma once
// Neighbouring symbols that one picture covers.

#include <span>
#include <utility>

#include "rules/cells.h"

// Place and size of each picture. An earlier size goes before a later one, and one further up before one further left.
std::vector<std::pair<Cell, Cell>> Rectangles(const Grid& grid, std::span<const Cell> sizes);
