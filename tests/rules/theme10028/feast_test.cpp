#include "rules/theme10028/feast.h"

#include <gtest/gtest.h>

using namespace Feast;

namespace {

constexpr int kTen = 3010, kRed = 4010;

Grid Empty(int reels = kReels) { return Grid(std::size_t(reels), std::vector<int>(kRows)); }
Grid With(Grid grid, std::initializer_list<std::pair<Cell, int>> symbols) {
  for (const auto& [at, symbol] : symbols) grid[std::size_t(at.x)][std::size_t(at.y)] = symbol;
  return grid;
}

}  // namespace

TEST(Feast_10028, RedCoinsAreCopiedToTheOtherBoardExceptOntoWinningBaskets) {
  const Grid reels = With(Empty(2 * kReels), {{{2, 3}, kRed},
                                              {{9, 0}, kRed},
                                              {{0, 1}, kTen},
                                              {{5, 2}, kBasket},
                                              {{7, 3}, kBlueBasket},
                                              {{8, 0}, kBasket},
                                              {{4, 0}, kBasket}});
  const Grid copied = WithCopies(reels);
  EXPECT_EQ(copied[7][3], kBlueBasket);
  EXPECT_EQ(copied[4][0], kRed);
  EXPECT_EQ(CoinsOn(copied, 0), 3);
  EXPECT_EQ(CoinsOn(copied, 1), 1);
  EXPECT_TRUE(CopiesOf(Grid(reels.begin(), reels.begin() + kReels)).empty());
}

TEST(Feast_10028, PartsOfATurkeyBelongTogetherUntilSomethingCoversOne) {
  const Grid reels = {{1, 2, 3, 4}, {3, 4, 9, 1}, {1, kWild, 3, 4}, {4, 1, 2, 3}};
  const std::vector<TallPart> turkeys = {{{0, 0}, 1, 4}, {{1, 0}, 3, 2}, {{1, 3}, 1, 1}, {{2, 0}, 1, 1},
                                         {{2, 2}, 3, 2}, {{3, 0}, 4, 1}, {{3, 1}, 1, 3}};
  EXPECT_EQ(TurkeysOn(reels), turkeys);
}

TEST(Feast_10028, ABellOpensTheOtherBoardAndBringsBackTheSpinsOfBoth) {
  const Grid first = With(Empty(), {{{0, 0}, kTen}}), rings = With(first, {{{1, 1}, kBell}});
  const Grid below = With(Empty(), {{{4, 0}, kTen}}), more = With(below, {{{4, 1}, kTen}});
  const Courses courses = {{{first, first, rings, first, first, first}, {below, below, more, more, more, more}}};
  struct {
    int upper, lower;
  } const left[] = {{3, 0}, {2, 0}, {3, 3}, {2, 2}, {1, 3}, {0, 2}, {0, 1}, {0, 0}};
  for (int i = 0; i < int(std::size(left)); ++i) {
    const State state = StateAt(UpperFirst, courses, i);
    EXPECT_EQ(state[0].left, left[i].upper) << i;
    EXPECT_EQ(state[1].left, left[i].lower) << i;
    EXPECT_EQ(state[1].isOpen, i >= 2) << i;
    EXPECT_EQ(HasNextRespin(courses, state), i < 7) << i;
  }
}

TEST(Feast_10028, RespinsEndWithTheirCountAlsoIfTheListIsLonger) {
  const Grid one = With(Empty(), {{{0, 0}, kTen}});
  const Courses tooLong = {{{one, one, one, one, one, one}, {one}}};
  EXPECT_TRUE(HasNextRespin(tooLong, StateAt(UpperAlone, tooLong, 2)));
  EXPECT_FALSE(HasNextRespin(tooLong, StateAt(UpperAlone, tooLong, 3)));
}
