#include "rules/theme10016/dice_town.h"

#include <gtest/gtest.h>

namespace DiceTown {
namespace {

TEST(DiceTown_10016, FullReelsOfTheBestSymbolsMerge) {
  constexpr int W = kWild;
  struct Case {
    const char* name;
    Grid reels;
    int symbol, merged;
  };
  const Case kCases[] = {
      {"wilds stand for it", {{2, 2, W, 2}, {W, W, W, W}, {2, 2, 2, 2}, {2, 3, 2, 2}, {2, 2, 2, 2}}, 2, 3},
      {"two are too few", {{2, 2, 2, 2}, {2, 2, 2, 2}, {2, 2, 2, 5}, {2, 2, 2, 2}, {2, 2, 2, 2}}, 0, 0},
      {"a card", {{5, 5, 5, 5}, {5, 5, 5, 5}, {5, 5, 5, 5}, {1, 1, 1, 1}, {1, 1, 1, 1}}, 0, 0},
      {"a wild in the corner, and another symbol comes last", {{W, 2}, {2, 2}, {2, 2}, {1, 1}, {1, 7}}, 0, 0},
  };
  for (const Case& c : kCases) {
    const Merge merge = MergeOf(c.reels);
    EXPECT_EQ(merge.symbol, c.symbol) << c.name;
    EXPECT_EQ(merge.reels, c.merged) << c.name;
  }
}

}  // namespace
}  // namespace DiceTown
