#include "rules/theme10018/diamond_rush.h"

#include <gtest/gtest.h>

#include <vector>

using namespace DiamondRush;

TEST(DiamondRush_10018, DiamondsBringPicksAndMultiply) {
  const std::pair<std::vector<int>, State> rows[] = {
      {{}, {3, 0, 0}},
      {{3015}, {2, 0, 0}},
      {{3015, 2}, {3, 0, 0}},  // each symbol uses up one pick, and symbol 2 adds two
      {{20, 30}, {3, 50, 0}},  // X2 and X3 add up to X5
      {{kWheel, 3010, 3010}, {0, 0, 1}},
  };
  for (const auto& [opened, state] : rows) EXPECT_EQ(StateAfter(opened), state) << opened.size();
}
