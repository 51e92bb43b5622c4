#include "rules/theme10019/knock_out.h"

#include <gtest/gtest.h>

using namespace KnockOut;

TEST(KnockOut_10019, PlayersWhoGoLaterWinMore) {
  Square square;
  EXPECT_EQ(square.Blow(kFirstRow + 1, 0), (std::vector{5, 6, 7, 8, 9}));
  // Player 7 was in this column, too, but has already been knocked out.
  EXPECT_EQ(square.Blow(kFirstColumn + 2, 0), (std::vector{2, 12, 17, 22}));
  square.Double(std::vector{0, 7, kTop});
  square.Blow(kFirstColumn, 4);
  square.Revive(7);
  square.DrawOut(7);
  square.End(24);
  EXPECT_EQ(square.times[7], 10 + 2 * 100);
  EXPECT_EQ(square.times[0], 2 * 50);
  EXPECT_EQ(square.times[5], 10);
  EXPECT_EQ(square.times[24], 400);
  EXPECT_EQ(square.Left(), (std::vector{1, 3, 4, 11, 13, 14, 16, 18, 19, 21, 23, 24}));
}
