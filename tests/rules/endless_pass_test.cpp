#include "rules/endless_pass.h"

#include <gtest/gtest.h>

namespace {

TEST(EndlessPass, GoesOnBehindItsLastLevel) {
  constexpr EndlessPass pass{.last = 1'000, .step = 100};
  const struct {
    int points, emptiedAt, next, times;
  } cases[] = {{950, 0, 1'100, 0}, {1'000, 0, 1'100, 0}, {1'250, 0, 1'300, 2}, {1'250, 1'100, 1'300, 1}};
  for (const auto& c : cases) {
    EXPECT_EQ(pass.Next(c.points), c.next) << c.points;
    EXPECT_EQ(pass.Times(c.points, c.emptiedAt), c.times) << c.points << " " << c.emptiedAt;
  }
}

}  // namespace
