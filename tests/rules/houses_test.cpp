#include "rules/houses.h"

#include <gtest/gtest.h>

#include <random>

using namespace WolfHouses;

TEST(WolfHouses, SawsRunToTheRightEdge) {
  const Grid reels = {{1, 2, 3}, {4, 30, 5}, {6, 7, 8}, {9, 31, 10}, {11, 1, 2}};
  EXPECT_EQ(Saws(reels), (std::vector<Cell>{{3, 1}, {1, 1}}));
  EXPECT_EQ(AfterSaws(reels, 3), (Grid{{0, 0, 0}, {0, 1, 0}, {0, 1, 0}, {0, 2, 0}, {0, 2, 0}}));
  const Grid high = AfterSaws(reels, 6);
  for (std::size_t x = 0; x < high.size(); ++x) EXPECT_EQ(high[x][4], high[x][1]) << x;
  // Each saw (symbol 30) improves the frames in its own cell and to the right: to straw, to wood, and to bricks.
  EXPECT_EQ(AfterSaws({{30}, {30}, {30}, {30}, {1}}, 1).back().front(), kBricks);
}

TEST(WolfHouses, HoldWhatTheirNumberSays) {
  const std::pair<int, HousePrize> prizes[] = {{15, {.tenths = 15}},
                                               {999, {.tenths = 999}},
                                               {1000, {.tenths = 10}},
                                               {1001, {.jackpot = 0}},
                                               {1005, {.jackpot = 4}},
                                               {1021, {.jackpot = 0, .times = 2}},
                                               {1032, {.jackpot = 1, .times = 3}},
                                               {1051, {.jackpot = 0, .times = 5}},
                                               {-1, {}}};
  for (const auto& [code, prize] : prizes) EXPECT_EQ(PrizeOf(code), prize) << code;
}

TEST(Mansion, TheLightRunsThroughAllLowerRoomsFirst) {
  std::mt19937 random(1);
  const auto chance = [&] { return std::uniform_real_distribution<>()(random); };
  for (int last = 1; last <= Mansion::kRooms; ++last) {
    const std::vector<int> run = Mansion::LightRun(last, 10, chance);
    ASSERT_EQ(run.size(), 25U);
    for (int i = 0; i < 13; ++i) EXPECT_EQ(run[std::size_t(i)], i + 1);
    EXPECT_EQ(run[13], 18);
    EXPECT_EQ(run[14], 24);
    for (std::size_t i = 16; i < run.size(); ++i) {
      EXPECT_NE(run[i], run[i - 1]);
      EXPECT_TRUE(run[i] >= 1 && run[i] <= Mansion::kRooms);
    }
  }
  // A light runs through the rooms. It must never stay in a room for two steps, even if all random numbers are zero.
  const std::vector<int> stuck = Mansion::LightRun(1, 10, [] { return 0.0; });
  for (std::size_t i = 16; i < stuck.size(); ++i) EXPECT_NE(stuck[i], stuck[i - 1]);
}

TEST(Mansion, ItsHousesHoldWhatTheirNumberSays) {
  EXPECT_EQ(Mansion::PrizeOf(3015), HousePrize{.tenths = 15});
  EXPECT_EQ(Mansion::PrizeOf(24), HousePrize{.jackpot = 3});
  EXPECT_EQ(Mansion::PrizeOf(Mansion::kScatter), HousePrize{});
}
