#include "rules/theme10056/drum_parade.h"

#include <gtest/gtest.h>

using namespace DrumParade;

TEST(DrumParade_10056, RosettesAndWildsCountFromTheFirstReelWithoutGaps) {
  const struct {
    Grid reels;
    int run;
  } kCases[] = {
      {{{30, 1}, {1001, 2}, {1, 32}, {4, 5}, {30, 1}}, 3},
      // 0: the first reel has neither a scatter (30 to 32) nor a wild (1001, 1002)
      {{{1, 2}, {30, 2}, {30, 2}, {30, 5}, {30, 1}}, 0},
      // 0: wilds only count together with a scatter, and the first three reels have none
      {{{1001, 2}, {1002, 2}, {1, 2}, {30, 5}, {30, 1}}, 0},
      // 3: the scatter 31 makes both wilds count
      {{{1001, 2}, {1002, 2}, {1, 2, 31}, {4, 5}, {30, 1}}, 3},
      {{{30}, {30}, {30}, {1001}, {1001}}, 5},
  };
  for (const auto& [reels, run] : kCases) EXPECT_EQ(RunOf(reels), run);
}

TEST(DrumParade_10056, ReelsAreLateIfAllBeforeThemMayWin) {
  const struct {
    Grid reels;
    int least;
    std::vector<bool> late;
  } kCases[] = {
      {{{30}, {1001}, {1}, {2}, {3}}, 2, {false, false, true, false, false}},
      {{{1001}, {30}, {1002}, {2}, {3}}, 2, {false, false, true, true, false}},
      {{{1001}, {1001}, {1}, {2}, {3}}, 2, {false, false, false, false, false}},
      // In free games, one reel with a scatter (30) is enough for an anticipation on the next reel.
      {{{30}, {1}, {1}, {30}, {3}}, 1, {false, true, false, false, false}},
  };
  for (const auto& [reels, least, late] : kCases) EXPECT_EQ(LateReels(reels, least), late);
}

TEST(DrumParade_10056, ABoardsNumberTellsItsLevelAndItsRows) {
  for (int level = 1; level <= kLevels; ++level)
    for (int choice = 0; choice < kChoices; ++choice) {
      const int board = BoardNumber(level, choice);
      EXPECT_EQ(LevelOf(board), level);
      EXPECT_EQ(RowsOfBoard(board), RowsOf(level)[std::size_t(choice)]);
    }
  EXPECT_EQ(HeightsOf(13, {}), std::vector(kReels, 4));
  EXPECT_EQ(HeightsOf(13, {4, 6, 8, 12, 0}), (std::vector{4, 6, 8, 10, 1}));
}
