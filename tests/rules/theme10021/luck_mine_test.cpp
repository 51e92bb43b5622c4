#include "rules/theme10021/luck_mine.h"

#include <gtest/gtest.h>

#include <vector>

using namespace LuckMine;

static std::vector<int> Spin(std::vector<std::pair<int, int>> what) {
  std::vector<int> cells(kCells, kBlank);
  for (const auto& [cell, lands] : what) cells[std::size_t(cell)] = lands;
  return cells;
}

TEST(LuckMine_10021, ABombOpensTheWayPastAFloorAndItsGold) {
  Mine mine;
  mine.Land(Spin({{3, kBomb}, {8, 30}, {16, kMoreSpin}, {17, kBomb}}));
  EXPECT_EQ(mine.spins, kSpins + 1);
  EXPECT_EQ(mine.Reached(), 1) << "its second floor is not whole";
  mine.ClimbTo(mine.Reached());
  mine.Land(Spin({{9, kBomb}}));
  mine.ClimbTo(mine.Reached());
  EXPECT_EQ(mine.floor, 3);
  EXPECT_EQ(mine.spins, kSpins + 1 + 3);
  EXPECT_EQ(mine.gold, 1500 + 1800 + 2100);
  EXPECT_FALSE(mine.IsInPlay(23, false));
  EXPECT_TRUE(mine.IsInPlay(39, false));
  EXPECT_FALSE(mine.IsInPlay(40, false));
}

TEST(LuckMine_10021, TheLastCellThatIsMissingIsKnown) {
  Mine mine;
  mine.Land(Spin({{8, kBomb}, {0, 1}, {1, 2}, {2, 3}, {4, 4}, {5, 5}, {6, 6}}));
  EXPECT_EQ(mine.LastMissing(), -1) << "3 and 7 are";
  mine.Land(Spin({{7, kMoreSpin}}));
  EXPECT_EQ(mine.LastMissing(), 3);
  mine.Land(Spin({{3, 8}}));
  EXPECT_EQ(mine.LastMissing(), -1);
}

TEST(LuckMine_10021, TheTopFloorsBringNoSpinsButTheGoldOnTop) {
  Mine mine;
  mine.ClimbTo(6);
  const int spins = mine.spins;
  EXPECT_EQ(spins, kSpins + kTopFloor);
  mine.Land(Spin({{40, kBomb}, {44, 1}}));
  EXPECT_EQ(mine.Reached(), 7);
  mine.Land(Spin({{45, 2}}));
  mine.ClimbTo(mine.Reached());
  EXPECT_TRUE(mine.IsOver());
  EXPECT_EQ(mine.spins, spins);
  EXPECT_EQ(mine.ShareOfGold(), (1500 + 1800 + 2100 + 2400 + 2700 + 30000) / 30);
}
