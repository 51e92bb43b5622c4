#include "rules/theme10007/fishing.h"

#include <gtest/gtest.h>

using namespace Fishing;

TEST(Fishing_10007, TheHookIsAtTheEndOfTheLine) {
  const struct {
    std::vector<int> sent, shown;
  } reels[] = {{{2017, 2017, 2017, 9}, {2017, 2017, 1003, 9}},
               {{5, 7, 2017, 2017}, {5, 7, 1004, 2017}},
               {{5, 7, 8, 2017}, {5, 7, 8, 1004}},
               {{2017, 5, 7, 8}, {1003, 5, 7, 8}},
               {{2017, 2017, 2017, 2017}, {2017, 2017, 2017, 1003}},
               {{1, 2, 3, 4}, {1, 2, 3, 4}}};
  for (const auto& reel : reels) {
    EXPECT_EQ(WithHook(reel.sent), reel.shown);
    // A second call changes nothing.
    EXPECT_EQ(WithHook(reel.shown), reel.shown);
  }
}

TEST(Fishing_10007, FreeGamesAreCaughtLast) {
  const std::vector<std::vector<int>> reels = {{5, 2010, 1, 1}, {2015, 1, 2001, 2018}, {1, 2003, 1, 1}};
  const std::vector<Fish> fish = {{{1, 2}, 2001}, {{2, 1}, 2003}, {{1, 0}, 2015}, {{0, 1}, 2010}};
  EXPECT_EQ(FishOn(reels), fish);
  EXPECT_EQ(FreeGamesOf(2009) + FreeGamesOf(2011), 6 + 10);
}
