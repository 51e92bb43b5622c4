#include "rules/theme10068/genies.h"

#include <gtest/gtest.h>

using namespace Genies;

namespace {

struct At {
  Cell at;
  int symbol;
};
Grid BoardOf(std::initializer_list<At> cells) {
  Grid board(kReels, std::vector<int>(kRows));
  for (const auto& [at, symbol] : cells) board[std::size_t(at.x)][std::size_t(at.y)] = symbol;
  return board;
}

}  // namespace

TEST(Genies_10068, TheSpinsComeBackWithAnythingNew) {
  const Grid first = BoardOf({{{0, 3}, 3010}, {{2, 4}, 3005}}), last = BoardOf({{{0, 3}, 3020}, {{2, 4}, 3005}});
  const Grid called = BoardOf({{{0, 3}, 3010}, {{2, 4}, 3005}, {{4, 5}, 2001}});
  const auto steps = StepsOf({first, called, last, last, last}, {1, 1, 1, 1, 1, 1}, {}, {{0, 3}});
  ASSERT_EQ(steps.size(), 6);
  std::vector<int> left;
  for (int shown = 0; shown < 6; ++shown) left.push_back(SpinsLeft(steps, shown));
  EXPECT_EQ(left, (std::vector{3, 3, 3, 2, 1, 0}));
  EXPECT_EQ(steps[2].lit, (std::vector<Cell>{{0, 3}}));
}

TEST(Genies_10068, DoubledCoinsLandWithTheirOldWorth) {
  const Grid board = BoardOf({{{1, 4}, 3040}, {{2, 3}, 3010}, {{0, 5}, 2003}});
  const auto steps = StepsOf({board, board}, {3, 1, 1}, {{}, {{{1, 4}, 2}}}, {});
  EXPECT_EQ(steps[1].Landing(), BoardOf({{{1, 4}, 3010}, {{2, 3}, 3010}, {{0, 5}, 2003}}));
  EXPECT_EQ(steps[2].Landing(), board) << "the right genie has left";
  EXPECT_EQ(Worth(3005, 1'000'000), 500'000);
  EXPECT_EQ(Worth(3001, 15), 1);
}

TEST(Genies_10068, OnlyOpenRowsMustBeFull) {
  Grid low = BoardOf({});
  for (std::vector<int>& column : low)
    for (int row = kRows - kLowRows; row < kRows; ++row) column[std::size_t(row)] = 3010;
  EXPECT_TRUE((Genies::Step{.board = low, .type = 1, .next = 1}.IsFull()));
  EXPECT_FALSE((Genies::Step{.board = low, .type = 1, .next = 4}.IsFull())) << "the middle genie has just joined";
  for (int x = 0; x < kReels; ++x)
    for (int row = kRows - kLowRows; row < kRows; ++row) {
      Grid open = low;
      open[std::size_t(x)][std::size_t(row)] = 0;
      EXPECT_FALSE((Genies::Step{.board = open, .type = 1, .next = 1}.IsFull())) << x << " " << row;
    }
}

TEST(Genies_10068, EachThirdJackpotOfAKindWins) {
  const Grid one = BoardOf({{{0, 0}, 23}}), two = BoardOf({{{0, 0}, 23}, {{3, 1}, 23}});
  Tracks tracks;
  std::vector<int> won;
  for (const Genies::Step& step : StepsOf({one, one, two}, {2, 2, 2, 2}, {}, {}))
    for (const int jackpot : JackpotsOf(step, tracks)) won.push_back(jackpot);
  EXPECT_EQ(won, (std::vector{2}));
  EXPECT_EQ(tracks.Lit(2), 1);

  Tracks grand;
  for (int i = 0; i < 5; ++i) EXPECT_EQ(grand.Add(kGrand), i == 2);
  EXPECT_EQ(grand.Lit(kGrand), 3);
}

TEST(Genies_10068, AGamesTypeDecidesWhichGeniesTakePart) {
  for (int type = 1; type <= 7; ++type)
    EXPECT_EQ(TypeOf({TakesPart(type, Left), TakesPart(type, Middle), TakesPart(type, Right)}), type);
  EXPECT_FALSE(TakesPart(5, Middle));
  EXPECT_TRUE(TakesPart(5, Right));
  EXPECT_FALSE(TakesPart(8, Left));
}
