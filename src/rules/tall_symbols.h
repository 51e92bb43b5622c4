#pragma once
// Finds symbols that are several cells tall. Each cell has the number of its part of the symbol, counted from the top.

#include "rules/cells.h"

// The visible part of a tall symbol. It covers `rows` cells, from the cell `at` downwards. `part` is the number of the
// part in the first of these cells.
struct TallPart {
  Cell at;
  int part = 1, rows = 1;
  bool operator==(const TallPart&) const = default;
};
std::vector<TallPart> TallPartsOn(const Grid& reels, int first, int parts);
