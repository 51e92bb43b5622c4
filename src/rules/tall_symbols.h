#pragma once
// Symbols that are several cells tall. Each part has its own number, from the top.

#include "rules/cells.h"

// The visible part of a tall symbol: `rows` cells, from `at` down. The first one is the symbol's part number `part`.
struct TallPart {
  Cell at;
  int part = 1, rows = 1;
  bool operator==(const TallPart&) const = default;
};
std::vector<TallPart> TallPartsOn(const Grid& reels, int first, int parts);
