#include "rules/theme10035/pride.h"

#include <gtest/gtest.h>

using namespace Pride;

TEST(Pride_10035, LionsStayFromTheFirstReelOnUntilOneHasNone) {
  const Grid reels = {{3, 2, 3, 3}, {3, 3, 3, kCrowned}, {3, 1001, 3, 3}, {2, 2, 2, 2}, {3, 3, 3, 3}};
  EXPECT_EQ(LionReels(reels), 2);
  EXPECT_FALSE(LeadsOn(reels));  // the first reel has no crowned lion
  const Grid staying = {{0, 1, 0, 0}, {0, 0, 0, 1}, {0, 0, 0, 0}, {0, 0, 0, 0}, {0, 0, 0, 0}};
  EXPECT_EQ(StayingOn(reels), staying);

  Grid without = reels;
  without[0] = {3, 3, 3, 3};
  EXPECT_EQ(LionReels(without), 0);
  const int rows[] = {2, 9};  // row 9 doesn't exist, and is ignored
  EXPECT_EQ(LionReels(WithCrowns(without, rows)), 2);
  EXPECT_TRUE(LeadsOn(WithCrowns(without, rows)));
}

TEST(Pride_10035, AFurtherBoardPaysAsFarAsItIsFilled) {
  const int cells[] = {0, 0, 1, 0, 1002, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 1, 1, 1, 1};
  const Grid board = BoardOf(cells);
  EXPECT_EQ(board[1][0], 1002);
  EXPECT_EQ(FilledReels(board), 3);
  EXPECT_EQ(FilledReels(BoardOf(std::span(cells).first(5))), 2);
  EXPECT_EQ(FilledReels(Grid(kReels, std::vector<int>(kRows, kGrass))), 0);
}
