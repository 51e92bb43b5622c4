#include "engine/random.h"

#include <gmock/gmock.h>

TEST(RandomTest, WholeNumbersAreEvenlySpreadBelowTheUpperEnd) {
  Random::Seed(7);
  std::map<int, int> counts;
  for (int i = 0; i < 60000; ++i) ++counts[Random::Int(-2, 4)];
  EXPECT_EQ(counts.size(), 6u);
  for (auto [number, count] : counts) {
    EXPECT_TRUE(number >= -2 && number < 4) << number;
    EXPECT_NEAR(count, 10000, 400) << number;
  }
  EXPECT_EQ(Random::Int(5, 5), 5);
  EXPECT_EQ(Random::Int(5, 1), 5);
  EXPECT_GE(Random::Int(std::numeric_limits<int>::min(), std::numeric_limits<int>::max()),
            std::numeric_limits<int>::min());
}

TEST(RandomTest, ASeedRepeatsItsNumbers) {
  const auto draw = [](std::uint64_t seed) {
    Random::Seed(seed);
    return std::tuple(Random::Int(0, 1 << 30), Random::Float(-1, 1), Random::Int(0, 1 << 30));
  };
  EXPECT_EQ(draw(1), draw(1));
  EXPECT_NE(draw(1), draw(2));
  EXPECT_NE(draw(0), draw(0));
}
