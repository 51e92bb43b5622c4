#include "rules/bingo.h"

#include <gtest/gtest.h>

namespace {

// Makes a bingo card from one text per row. "." stands for a marked number.
Grid Card(const std::vector<std::string>& rows) {
  Grid card(Bingo::kSize, std::vector<int>(Bingo::kSize, 7));
  for (std::size_t y = 0; y < rows.size(); ++y)
    for (std::size_t x = 0; x < rows[y].size(); ++x)
      if (rows[y][x] == '.') card[x][y] = 0;
  return card;
}

TEST(Bingo, ColumnsRowsAndDiagonalsAreLines) {
  const struct {
    std::vector<std::string> rows;
    int won;
  } kCases[] = {{{"xxxxx", "xxxxx", "xxxxx", "xxxxx", "xxxxx"}, 0},  {{"xx.xx", "xx.xx", "xx.xx", "xx.xx", "xx.xx"}, 1},
                {{"xxxxx", ".....", "xxxxx", "xxxxx", "xxxxx"}, 1},  {{".xxx.", "x.x.x", "xx.xx", "x.x.x", ".xxx."}, 2},
                {{".x...", ".....", ".....", ".....", "....."}, 10}, {{".....", ".....", "..x..", ".....", "....."}, 8},
                {{".....", ".....", ".....", ".....", "....."}, 12}};
  for (const auto& each : kCases) EXPECT_EQ(Bingo::Won(Card(each.rows)), each.won) << each.rows[0] << each.rows[1];
}

TEST(Bingo, AColumnsOwnWildComesFirstAndNoneWaitsWithoutRoom) {
  const Grid card = Card({".xxxx", ".xxxx", ".xxxx", ".xxxx", ".xxxx"}),
             full = Card(std::vector<std::string>(5, "....."));
  EXPECT_EQ(Bingo::NextWild(card, {102, 16, 31, 101, 61}), 3);
  EXPECT_EQ(Bingo::NextWild(card, {101, 16, 102, -101, 61}), 2);
  EXPECT_EQ(Bingo::NextWild(card, {101, 16, -102, 46, 61}), -1);
  EXPECT_EQ(Bingo::NextWild(full, {102, 102, 101, 46, 61}), -1);
}

TEST(Bingo, LinesPayAPartOfThePool) {
  constexpr int kPrizes = 11;
  EXPECT_EQ(Bingo::PrizeFor(0, kPrizes), -1);
  EXPECT_EQ(Bingo::PrizeFor(3, kPrizes), 2);
  EXPECT_EQ(Bingo::PrizeFor(10, kPrizes), 9);
  EXPECT_EQ(Bingo::PrizeFor(12, kPrizes), 10);
  EXPECT_EQ(Bingo::Coins(1'000'000, 500, 0), 50'000);
  EXPECT_EQ(Bingo::Coins(1'000'000, 500, 5), 52'500);
  EXPECT_EQ(Bingo::Coins(13'500'000'000'000, 10'000, 5), 14'175'000'000'000);
}

}  // namespace
