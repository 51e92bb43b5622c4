#pragma once
// Symbols as tall as several cells. Each of their parts has a number of its own, counted from the top.

#include "rules/cells.h"

// What the reels show of one: so many parts below each other, of which the first is the symbol `part`.
struct TallPart {
  Cell at;
  int part = 1, rows = 1;
  bool operator==(const TallPart&) const = default;
};
std::vector<TallPart> TallPartsOn(const Grid& reels, int first, int parts);
