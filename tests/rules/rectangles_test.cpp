#include "rules/rectangles.h"

#include <gtest/gtest.h>

using Found = std::vector<std::pair<Cell, Cell>>;

TEST(Rectangles, TheFirstSizeThatFitsCoversItsCells) {
  constexpr Cell kSizes[] = {{2, 2}, {1, 3}, {1, 1}};
  struct {
    Grid grid;
    Found found;
  } const rows[] = {
      {{{0, 0}, {0, 0}}, {}},
      {{{1, 2}, {3, 4}}, {{{0, 0}, {2, 2}}}},
      // Two rectangles of 2 x 2 overlap here. The upper one is found, and the rest are single cells.
      {{{1, 1, 1}, {1, 1, 1}}, {{{0, 0}, {2, 2}}, {{0, 2}, {1, 1}}, {{1, 2}, {1, 1}}}},
      {{{0, 1}, {1, 1, 1}}, {{{1, 0}, {1, 3}}, {{0, 1}, {1, 1}}}},  // the second column has more cells than the first
  };
  for (const auto& row : rows) EXPECT_EQ(Rectangles(row.grid, kSizes), row.found);
}
