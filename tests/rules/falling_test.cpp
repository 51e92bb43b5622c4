#include "rules/falling.h"

#include <gtest/gtest.h>

TEST(Falling, ClosesTheGapsOfEachColumnFromAbove) {
  const struct {
    const char* what;
    std::set<Cell> broken;
    std::vector<Fall> falls;
    std::vector<int> after;  // The column after the fall. Before, it was 1, 2, 3, 4. New symbols are 7, 8 ...
  } cases[] = {
      {"nothing", {{1, 2}}, {}, {1, 2, 3, 4}},
      {"the lowest two", {{0, 2}, {0, 3}}, {{1, 3}, {0, 2}, {-1, 1}, {-2, 0}}, {8, 7, 1, 2}},
      {"with one between them", {{0, 1}, {0, 3}}, {{2, 3}, {0, 2}, {-1, 1}, {-2, 0}}, {8, 7, 1, 3}},
      {"the top one: those below it stay", {{0, 0}}, {{-1, 0}}, {7, 2, 3, 4}},
      {"all", {{0, 0}, {0, 1}, {0, 2}, {0, 3}}, {{-1, 3}, {-2, 2}, {-3, 1}, {-4, 0}}, {10, 9, 8, 7}},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(FallsOf(0, 4, c.broken), c.falls) << c.what;
    int next = 7;
    EXPECT_EQ(Fallen({{1, 2, 3, 4}}, c.broken, [&](int) { return next++; }), Grid{c.after}) << c.what;
  }
}
