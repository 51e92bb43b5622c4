#include "rules/theme10043/gold_blocks.h"

#include "rules/rectangles.h"

std::vector<GoldBlock> GoldBlocks(const Grid& board) {
  // The sizes of blocks, the largest first.
  constexpr Cell kSizes[] = {{5, 3}, {4, 3}, {5, 2}, {3, 3}, {4, 2}, {2, 3}, {3, 2}, {2, 2}, {1, 3}, {1, 2}, {1, 1}};
  // Worth of a block in tenths of the bet, by its number of cells.
  constexpr int kTenths[] = {0, 10, 25, 45, 70, 0, 120, 0, 180, 220, 260, 0, 400, 0, 0, 1000};
  std::vector<GoldBlock> blocks;
  for (const auto& [at, size] : Rectangles(board, kSizes)) blocks.push_back({at, size, kTenths[size.x * size.y]});
  return blocks;
}

Grid Transposed(const Grid& grid) {
  Grid turned(grid.empty() ? 0 : grid.front().size(), std::vector<int>(grid.size()));
  for (std::size_t x = 0; x < grid.size(); ++x)
    for (std::size_t y = 0; y < std::min(turned.size(), grid[x].size()); ++y) turned[y][x] = grid[x][y];
  return turned;
}
