#include "rules/theme10052/balloon_fair.h"

#include <gtest/gtest.h>

using namespace BalloonFair;

TEST(BalloonFair_10052, GamesAreNumberedByTheirColors) {
  constexpr struct {
    int game;
    Colors colors;
  } kRows[] = {{1, BitOf(Green)},
               {2, BitOf(Purple)},
               {3, BitOf(Red)},
               {4, BitOf(Green) | BitOf(Purple)},
               {5, BitOf(Green) | BitOf(Red)},
               {6, BitOf(Red) | BitOf(Purple)},
               {7, BitOf(Green) | BitOf(Red) | BitOf(Purple)}};
  for (const auto& row : kRows) {
    EXPECT_EQ(ColorsOf(row.game), row.colors) << row.game;
    EXPECT_EQ(GameOf(row.colors), row.game);
  }
  EXPECT_EQ(ColorsOf(8), 0U);
}

TEST(BalloonFair_10052, ThreeCoinsMakeALevel) {
  constexpr struct {
    int coins, level, pips;
  } kRows[] = {{0, 0, 0}, {2, 0, 2}, {3, 1, 0}, {5, 1, 2}, {6, 2, 0}, {11, 2, 0}};
  for (const auto& row : kRows) {
    const Column column{row.coins};
    EXPECT_EQ(std::pair(column.Level(), column.Pips()), std::pair(row.level, row.pips)) << row.coins;
  }
}

TEST(BalloonFair_10052, SymbolsAreToldApartByTheirNumbers) {
  EXPECT_TRUE(IsValue(3000) && IsValue(5999) && !IsValue(2001) && !IsValue(6000));
  EXPECT_EQ(ColorOf(5999), -1);
  EXPECT_EQ(ColorOf(6001), Green);
  EXPECT_EQ(ColorOf(7015), Red);
  EXPECT_EQ(ColorOf(8999), Purple);
  EXPECT_EQ(ColorOf(9000), -1);
}
