#include "rules/rectangles.h"

#include <algorithm>

std::vector<std::pair<Cell, Cell>> Rectangles(const Grid& grid, std::span<const Cell> sizes) {
  Grid left = grid;
  const auto isFree = [&](Cell at, Cell size) {
    for (int x = at.x; x < at.x + size.x; ++x)
      for (int y = at.y; y < at.y + size.y; ++y)
        if (std::size_t(x) >= left.size() || std::size_t(y) >= left[std::size_t(x)].size() ||
            left[std::size_t(x)][std::size_t(y)] == 0)
          return false;
    return true;
  };
  std::size_t rows = 0;
  for (const std::vector<int>& column : grid) rows = std::max(rows, column.size());
  std::vector<std::pair<Cell, Cell>> found;
  for (const Cell size : sizes)
    for (int y = 0; y < int(rows); ++y)
      for (int x = 0; x < int(grid.size()); ++x) {
        if (!isFree({x, y}, size)) continue;
        found.emplace_back(Cell{x, y}, size);
        for (int column = x; column < x + size.x; ++column)
          std::fill_n(left[std::size_t(column)].begin() + y, size.y, 0);
      }
  return found;
}
