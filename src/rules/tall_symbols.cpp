#include "rules/tall_symbols.h"

std::vector<TallPart> TallPartsOn(const Grid& reels, int first, int parts) {
  std::vector<TallPart> found;
  for (int x = 0; x < int(reels.size()); ++x) {
    const std::vector<int>& column = reels[std::size_t(x)];
    for (int y = 0; y < int(column.size()); ++y) {
      const int part = column[std::size_t(y)];
      if (part < first || part >= first + parts) continue;
      const bool goesOn = part > first && y > 0 && column[std::size_t(y - 1)] == part - 1;
      if (goesOn)
        ++found.back().rows;
      else
        found.push_back({.at = {x, y}, .part = part});
    }
  }
  return found;
}
