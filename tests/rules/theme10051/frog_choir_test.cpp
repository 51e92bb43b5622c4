#include "rules/theme10051/frog_choir.h"

#include <gtest/gtest.h>

using namespace FrogChoir;

TEST(FrogChoir_10051, FrogsGrowAtTheirOwnPace) {
  constexpr struct {
    Frog frog;
    int from[3];
  } kRows[] = {{Blue, {10, 12, 15}}, {Gold, {45, 55, 65}}, {Red, {3, 4, 5}}, {White, {1, 3, 4}}};
  for (const auto& row : kRows)
    for (int level = 0; level < 3; ++level) {
      EXPECT_EQ(LevelOf(row.frog, row.from[level] - 1), level) << row.frog;
      EXPECT_EQ(LevelOf(row.frog, row.from[level]), level + 1) << row.frog;
    }
}

TEST(FrogChoir_10051, OneMoreFrogMakesABetterSector) {
  EXPECT_EQ(SectorWith(FrogsOn(1001) | BitOf(Gold)), 1004);
  EXPECT_EQ(SectorWith(FrogsOn(1003) | BitOf(Gold)), 1006);
  EXPECT_EQ(SectorWith(FrogsOn(1005) | BitOf(Gold)), 1007);
}

TEST(FrogChoir_10051, TheFirstWheelIsRound) {
  int degrees = 0;
  for (const int sector : kFirstWheel) degrees += DegreesOf(sector);
  EXPECT_EQ(degrees, 360);
}
