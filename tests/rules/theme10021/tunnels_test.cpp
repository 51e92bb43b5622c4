#include "rules/theme10021/tunnels.h"

#include <gtest/gtest.h>

TEST(Tunnels_10021, SwallowAsLongAsCoinsFollow) {
  using Symbols = std::vector<int>;
  struct Case {
    const char* what;
    Symbols above, column;
    int row;
    Symbols coins, then;
  };
  const Case cases[] = {
      {"no coin", {1, 2}, {3, 4, 5}, 1, {}, {3, 4, 5}},
      {"one", {1, 2}, {3, 3005, 5}, 1, {3005}, {2, 3, 5}},
      {"those above follow", {7, 8, 22}, {4010, 3005, 5}, 1, {3005, 4010, 22}, {7, 8, 5}},
      {"below it nothing moves", {1, 2}, {3, 3005, 3010}, 0, {}, {3, 3005, 3010}},
      {"only coins above: it ends with them", {3005, 3005}, {3005, 3005, 1}, 1, {3005, 3005}, {3005, 3005, 1}},
      {"a tunnel outside", {1}, {3005}, 4, {}, {3005}},
  };
  for (const Case& c : cases) {
    Symbols above = c.above, column = c.column;
    EXPECT_EQ(Swallow(above, column, c.row), c.coins) << c.what;
    EXPECT_EQ(column, c.then) << c.what;
  }
}
