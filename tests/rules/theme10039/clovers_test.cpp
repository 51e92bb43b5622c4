#include "rules/theme10039/clovers.h"

#include <gtest/gtest.h>

TEST(Clovers_10039, AddOnlyOnAWinningPayline) {
  // Three paylines: the middle row, the top row, and one that goes down from left to right.
  const std::vector<std::vector<int>> lines = {{1, 1, 1, 1, 1}, {0, 0, 0, 0, 0}, {0, 0, 1, 2, 2}};
  const Cell middle{3, 1}, last{4, 1}, lastTop{4, 0};
  const struct {
    const char* what;
    Grid reels;
    std::vector<LineWin> wins;
    std::vector<Cell> winning;
    std::vector<CloverPrize> prizes;
  } cases[] = {
      {"x3 adds the line twice more",
       {{1, 5, 1}, {1, 5, 1}, {1, 5, 1}, {1, 1003, 1}, {1, 8, 1}},
       {{1, 60'000}},
       {middle},
       {{middle, 120'000}}},
      {"on another reel it is a wild like any other",
       {{1, 5, 1}, {1, 5, 1}, {1, 1003, 1}, {1, 5, 1}, {1, 8, 1}},
       {{1, 60'000}},
       {{2, 1}},
       {}},
      {"the line ended before it", {{1, 5, 1}, {1, 5, 1}, {1, 5, 1}, {1, 1003, 1}, {1, 8, 1}}, {{1, 60'000}}, {}, {}},
      {"two jackpots, the upper one first",
       {{5, 5, 1}, {5, 5, 1}, {5, 5, 1}, {5, 5, 1}, {3002, 3002, 1}},
       {{1, 100}, {2, 100}},
       {last, lastTop, last},
       {{lastTop, 0, 1}, {last, 0, 1}}},
      {"what the game doesn't have",
       {{1, 5, 1}, {1, 5, 1}, {1, 5, 1}, {1, 1003, 1}},
       {{9, 100}, {0, 100}},
       {middle, last, {-1, 7}},
       {}},
  };
  for (const auto& c : cases) {
    const auto prizes = CloverPrizes(c.reels, lines, c.wins, c.winning);
    ASSERT_EQ(prizes.size(), c.prizes.size()) << c.what;
    for (std::size_t i = 0; i < prizes.size(); ++i) {
      EXPECT_EQ(prizes[i].at, c.prizes[i].at) << c.what;
      EXPECT_EQ(prizes[i].coins, c.prizes[i].coins) << c.what;
      EXPECT_EQ(prizes[i].jackpot, c.prizes[i].jackpot) << c.what;
    }
  }
}
