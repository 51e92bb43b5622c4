#include "rules/theme10029/gems.h"

#include <gtest/gtest.h>

TEST(Gems_10029, PayWholeCoinsForEachThatBreaks) {
  EXPECT_EQ(GemPay(1000, 19, 6), 3000);
  EXPECT_EQ(GemPay(5, 16, 3), 1);
  EXPECT_EQ(GemPay(1000, 7, 6), 0);
}

TEST(Gems_10029, BreakWhereSixAlikeTouch) {
  // Only gems 16 form a group of six. One of the gems 17 is apart, and gems 18 touch only at their corners.
  const Grid board = {{16, 16, 16, 18, 17, 17}, {19, 19, 16, 17, 18, 17}, {18, 16, 16, 18, 17, 17}};
  EXPECT_EQ(GemGroups(board), (std::vector<std::vector<Cell>>{{{0, 0}, {0, 1}, {0, 2}, {1, 2}, {2, 2}, {2, 1}}}));
}

TEST(Gems_10029, AGroupHasAnEdgeAndAMiddle) {
  const std::vector<Side> square = SidesOf({{0, 0}, {1, 0}, {0, 1}, {1, 1}});
  EXPECT_EQ(std::ranges::count(square, true, &Side::isInner), 4);
  EXPECT_EQ(square.size(), 12U);
  EXPECT_EQ(MiddleOf({{0, 0}, {1, 0}, {2, 0}}), (Cell{1, 0}));
  EXPECT_EQ(MiddleOf({{0, 0}, {1, 0}}), (Cell{0, 0}));
}
