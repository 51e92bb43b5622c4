#pragma once
// Finds symbols that are several cells tall. Each cell has the number of its part of the symbol, counted from the top.

#include "rules/cells.h"

// The visible part of a tall symbol: `rows` cells, from the cell `at` downwards. `part`: which part of the symbol is in
// the cell `at`; 1: the top.
struct TallPart {
  Cell at;
  int part = 1, rows = 1;
  bool operator==(const TallPart&) const = default;
};
std::vector<TallPart> TallPartsOn(const Grid& reels, int first, int parts);
