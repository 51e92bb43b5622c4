#include "rules/pack_coins.h"

#include <gtest/gtest.h>

namespace {

// As floating-point numbers, 900 billion times 1.15 is one coin less.
TEST(PackCoins, AreCountedExactly) {
  EXPECT_EQ(PackCoins(900'000'000'000, 1.15), 1'035'000'000'000);
  EXPECT_EQ(PackCoins(1'999, 1.5), 2'998) << "parts of a coin are left out";
}

}  // namespace
