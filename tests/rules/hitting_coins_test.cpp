#include "rules/hitting_coins.h"

#include <gtest/gtest.h>

TEST(HittingCoins, CoinsThatLandTogetherMakeOnlyOlderOnesPay) {
  const Grid boards[] = {{{5, 0}, {0, 5}}, {{5, 0}, {0, 5}}, {{5, 6}, {6, 5}}};
  EXPECT_TRUE(HitsOf(boards, 1).landed.empty());
  const Hits last = HitsOf(boards, 2);
  EXPECT_EQ(last.landed, (std::vector<Cell>{{0, 1}, {1, 0}}));
  EXPECT_EQ(last.paying, (std::vector<Cell>{{0, 0}, {1, 1}}));
}
