#include "rules/theme10010/buckets.h"

#include <gtest/gtest.h>

using namespace Buckets;

// Bags are shown on pages of eight. Each row has the numbers of green and gold bags: in total, and on each page.
TEST(BucketBags_10010, LieOnPagesOfEightGreenOnesFirst) {
  const std::pair<Bags, std::vector<Bags>> rows[] = {{{3, 2}, {{3, 2}}},         {{10, 5}, {{8, 0}, {2, 5}}},
                                                     {{6, 9}, {{6, 2}, {0, 7}}}, {{0, 9}, {{0, 8}, {0, 1}}},
                                                     {{8, 1}, {{8, 0}, {0, 1}}}, {{0, 0}, {}}};
  for (const auto& [all, expected] : rows) {
    std::vector<Bags> pages;
    for (int shown = 0; PageOf(all, shown).Count() > 0; shown += pages.back().Count())
      pages.push_back(PageOf(all, shown));
    EXPECT_EQ(pages, expected) << all.green << " and " << all.gold;
  }
}

// The player may open the bags in any order. Green bags get the first prizes of the list.
TEST(BucketBags_10010, HoldTheirKindsPrizesInTheOrderOfOpening) {
  struct Row {
    Bags all;
    int shown;
    std::vector<int> places, prizes;
  };
  const Row rows[] = {{{3, 2}, 0, {4, 0, 2, 3, 1}, {3, 0, 1, 4, 2}},
                      {{10, 5}, 8, {6, 1, 2, 0, 5, 4, 3}, {10, 8, 11, 9, 12, 13, 14}},
                      {{6, 9}, 8, {3, 0}, {8, 9}}};
  for (const Row& row : rows) {
    std::vector<int> prizes;
    for (std::size_t i = 1; i <= row.places.size(); ++i)
      prizes.push_back(PrizeOf(row.all, row.shown, std::span(row.places).first(i)));
    EXPECT_EQ(prizes, row.prizes) << row.all.green << " and " << row.all.gold;
  }
}
