#include "rules/theme10023/saucers.h"

#include <gtest/gtest.h>

using namespace Saucers;

TEST(Saucers_10023, TheLastReelSaysWhoseFreeGamesTheyAre) {
  const std::pair<Grid, Colour> cases[] = {{{{1, 2001}, {2, 3}, {2001, 4}, {5, 6}, {2003, 7}}, Red},
                                           {{{2001}, {2001}, {2001}, {2001}, {2004}}, Gold},
                                           {{{2001}, {2001}, {1}, {1}, {2002}}, Purple},
                                           {{{2001}, {2001}, {1}, {1}, {2001}}, Purple},
                                           // Two symbols 2001 on the same reel count only once.
                                           {{{2001, 2001}, {1, 2}, {1, 2}, {1, 2}, {2003, 2}}, Blue},
                                           {{{2001}, {2001}, {2001}, {1}, {1008}}, Blue},
                                           {{}, Blue}};
  for (const auto& [reels, colour] : cases) EXPECT_EQ(GamesOn(reels), colour);
}

// The server sends a row of data for each bet. If the row of a bet is missing, the first row is used.
TEST(Saucers_10023, TheFirstRowCountsForABetWithoutOne) {
  struct Row {
    std::int64_t bet = 0;
    int wildNum = 0;
  } const low{.bet = 30, .wildNum = 4}, high{.bet = 60, .wildNum = 9};
  struct {
    std::vector<const Row*> blueWildNum, purpleWildNum, redWildNum, goldWildNum;
  } const info{.blueWildNum = {&low, &high}};
  for (const auto& [bet, blue] : {std::pair(30, 4), {60, 9}, {90, 4}})
    EXPECT_EQ(CountsAt(info, bet), (std::array{blue, 0, 0, 0})) << bet;
}
