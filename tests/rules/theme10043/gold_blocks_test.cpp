#include "rules/theme10043/gold_blocks.h"

#include <gtest/gtest.h>

TEST(GoldBlocks_10043, TheLargestComeFirstAndCoverAllGold) {
  struct {
    Grid rows;  // the board row by row, as it looks on the screen; 1: gold
    std::vector<std::pair<Cell, Cell>> blocks;
  } const cases[] = {
      {{{1, 1, 0, 1, 1}, {1, 1, 0, 1, 1}, {0, 0, 1, 1, 1}}, {{{3, 0}, {2, 3}}, {{0, 0}, {2, 2}}, {{2, 2}, {1, 1}}}},
      {{{1, 1, 1, 1, 0}, {1, 1, 1, 1, 0}, {1, 1, 1, 0, 0}}, {{{0, 0}, {3, 3}}, {{3, 0}, {1, 2}}}},
      {{{1, 1, 1, 1, 1}, {1, 1, 1, 1, 1}, {0, 0, 0, 0, 0}}, {{{0, 0}, {5, 2}}}},
      {{{0, 0, 0, 0, 0}, {0, 1, 1, 0, 0}, {0, 0, 0, 0, 0}}, {{{1, 1}, {1, 1}}, {{2, 1}, {1, 1}}}},
  };
  for (const auto& row : cases) {
    std::vector<std::pair<Cell, Cell>> found;
    for (const GoldBlock& block : GoldBlocks(Transposed(row.rows))) {
      found.emplace_back(block.at, block.size);
      EXPECT_GT(block.tenths, 0) << block.size.x << 'x' << block.size.y;
    }
    EXPECT_EQ(found, row.blocks);
  }
}

TEST(GoldBlocks_10043, MoreGoldIsWorthMore) {
  const auto worth = [](const Grid& board) {
    int tenths = 0;
    for (const GoldBlock& block : GoldBlocks(board)) tenths += block.tenths;
    return tenths;
  };
  for (unsigned cells = 0; cells < 1U << 15; ++cells) {
    Grid board(5, std::vector<int>(3));
    for (unsigned i = 0; i < 15; ++i) board[i / 3][i % 3] = int(cells >> i & 1U);
    const int before = worth(board);
    for (std::vector<int>& column : board)
      for (int& cell : column) {
        if (cell) continue;
        cell = 1;
        ASSERT_GT(worth(board), before) << cells;
        cell = 0;
      }
  }
}
