#include "rules/hold_spins.h"

#include <gtest/gtest.h>

TEST(HoldSpins, CoinsThatLandBringSpinsBack) {
  // Nothing lands in the first respin. Two coins land in the second one. In the third, a coin gets a higher value.
  const std::vector<Grid> boards = {{{7, 0}, {0, 0}}, {{7, 0}, {0, 0}}, {{7, 0}, {5, 5}}, {{9, 0}, {5, 5}}};
  struct {
    HoldRules rules;
    std::vector<int> left;
  } const rows[] = {
      {{}, {3, 2, 3, 2}},
      {{.spins = 3, .landed = HoldRules::AddsOne}, {3, 2, 2, 1}},
      {{.spins = 5, .landed = HoldRules::AddsOneEach}, {5, 4, 5, 4}},
      {{.spins = 4, .landed = HoldRules::OnlyStays}, {4, 3, 2, 1}},
      {{.spins = 1}, {1, 0, 1, 0}},
  };
  for (const auto& row : rows)
    for (int shown = 0; shown < 4; ++shown)
      EXPECT_EQ(SpinsLeft(boards, shown, row.rules), row.left[std::size_t(shown)]) << row.rules.spins << ' ' << shown;
}

TEST(HoldSpins, AFullBoardAndAListThatEndsEarlyEndThem) {
  const std::vector<Grid> full = {{{7, 0}}, {{7, 7}}};
  EXPECT_EQ(SpinsLeft(full, 1), 0);
  EXPECT_EQ(SpinsLeft(full, 9), 0);
  EXPECT_EQ(SpinsLeft({}, 0), 3);
  EXPECT_EQ(UntilFull({{{7, 0}}, {{7, 7}}, {{7, 7}}}), full);
  EXPECT_EQ(UntilOver({{{7, 0}}, {{7, 7}}, {{7, 7}}}), full);
  const std::vector<Grid> one = {{{7, 0}}, {{7, 0}}};
  EXPECT_EQ(UntilOver({{{7, 0}}, {{7, 0}}, {{7, 7}}}, {.spins = 1, .landed = HoldRules::OnlyStays}), one);
}
