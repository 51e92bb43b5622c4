#include "rules/theme10007/fishing_contest.h"

#include <gtest/gtest.h>

using namespace FishingContest;

TEST(FishingContest_10007, TheBoxAndGoldHooksDecideWhoHasMoreTurns) {
  const TableSpin spin = {
      .pool = {{2023, 0, 2024, 0}, {0, 2025, 0, 0}, {2027, 0, 2023, 0}, {0, 0, 0, 2026}, {2024, 2024, 0, 0}},
      .robbed = {{0, 0}, {4, 1}, {7, 7}},
      .goldHooks = {2}};
  const std::vector<int> scores = ScoresOf(spin);
  EXPECT_EQ(scores, (std::vector{10, 15, 40, 20, 10}));
  EXPECT_EQ(RanksOf(scores), (std::vector{3, 2, 0, 1, 4}));
  const int fish[] = {20, 50, 100, 20, 20, 50, 20, 100, 20};
  const std::vector<int> finals = FinalsOf(TotalsOf(std::vector{spin}), fish);
  EXPECT_EQ(finals, (std::vector{30, 215, 130, 90, 30}));
  EXPECT_EQ(RanksOf(finals), (std::vector{3, 0, 1, 2, 4}));
}
