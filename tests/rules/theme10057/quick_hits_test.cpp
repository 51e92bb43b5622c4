#include "rules/theme10057/quick_hits.h"

#include <gtest/gtest.h>

using namespace QuickHits;

TEST(QuickHits_10057, PayWhatIsPrintedOnThem) {
  EXPECT_EQ(CoinsOf(3015, 100000), 150000);
  EXPECT_EQ(CoinsOf(4002, 100000), 20000);
  EXPECT_EQ(CoinsOf(3001, 15), 1);  // amounts are rounded down to whole coins
  for (const int nothing : {3000, 4000, 2001, 2011, 7}) EXPECT_EQ(CoinsOf(nothing, 100000), 0) << nothing;
}

TEST(QuickHits_10057, TheServersTypesNameTheColours) {
  const struct {
    int type;
    bool green, red, blue;
  } kCases[] = {{0, false, false, false}, {1, true, false, false}, {2, false, false, true},
                {3, false, true, false},  {4, true, false, true},  {5, true, true, false},
                {6, false, true, true},   {7, true, true, true},   {8, false, false, false}};
  for (const auto& [type, green, red, blue] : kCases) {
    EXPECT_EQ(Has(type, Green), green) << type;
    EXPECT_EQ(Has(type, Red), red) << type;
    EXPECT_EQ(Has(type, Blue), blue) << type;
  }
  for (int type = 0; type < 8; ++type) EXPECT_EQ(TypeOf(kColoursOfType[std::size_t(type)]), type);
}
