#include "rules/theme10003/heist.h"

#include <gtest/gtest.h>

#include <vector>

namespace {

TEST(Heist_10003, TheSecondGuardEndsTheBonus) {
  struct Case {
    std::vector<std::int64_t> list;
    int opened;
    std::int64_t coins;
  };
  // 0 and 20 are guards. The second guard ends the heist.
  const Case kCases[] = {{{25000, 20, 12, 0, 700}, 4, 25000},
                         {{21, 22, 23}, 3, 66},
                         {{10, 15}, 2, 0},
                         {{}, 0, 0},
                         {std::vector<std::int64_t>(20, 100), Heist::kItems, 1100}};
  for (const Case& c : kCases) {
    EXPECT_EQ(Heist::CountOpened(c.list), c.opened);
    EXPECT_EQ(Heist::CoinsIn(c.list), c.coins);
  }
  EXPECT_EQ(Heist::FindOf(14).value, 3);
}

}  // namespace
