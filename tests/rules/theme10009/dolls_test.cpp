#include "rules/theme10009/dolls.h"

#include <gtest/gtest.h>

using namespace Dolls;

static Grid Board(std::initializer_list<std::pair<Cell, int>> symbols) {
  Grid board(kReels, std::vector<int>(kRows));
  for (const auto& [at, symbol] : symbols) board[std::size_t(at.x)][std::size_t(at.y)] = symbol;
  return board;
}

// A coin or a doll in an open row resets the number of spins. In closed rows, symbols don't count.
TEST(Dolls_10009, SymbolsInOpenRowsBringSpinsBack) {
  const Grid first = Board({{{0, 5}, 3010}, {{1, 4}, 3010}, {{2, 3}, 3010}});
  Grid hidden = first, open = first, added = first;
  hidden[3][2] = 3050;
  open = hidden, open[4][4] = OpensRow;
  added = hidden, added[4][5] = AddsSpin;
  const std::vector<Grid> boards = {first, hidden, open, hidden, hidden, added, hidden};
  const std::vector<DollSpin> steps = SpinsOf(boards);
  const Stage stages[] = {{3, 3, 3}, {2, 3, 3}, {3, 3, 2}, {2, 3, 2}, {1, 3, 2}, {4, 4, 2}, {3, 4, 2}};
  ASSERT_EQ(steps.size(), std::size(stages));
  for (std::size_t i = 0; i < std::size(stages); ++i) EXPECT_EQ(steps[i].after, stages[i]) << i;
  EXPECT_EQ(TenthsOn(hidden, 3), 30);
  EXPECT_EQ(TenthsOn(hidden, 2), 80);
}

TEST(Dolls_10009, EachActingDollHasABoardOfItsOwn) {
  const Grid first = Board({{{0, 5}, 3010}, {{1, 2}, 3040}});
  Grid landed = first;
  landed[2][4] = GathersOn, landed[3][5] = Doubles, landed[4][5] = Raises, landed[4][4] = Gathers;
  const std::vector<Found> acts = ActsOn(landed);
  ASSERT_EQ(acts.size(), 4U);
  std::vector<Grid> boards = {first, landed};
  const Found raised[] = {{{0, 5}, 5}};
  for (const Found& doll : acts)
    boards.push_back(
        After(boards.back(), doll, kClosed, doll.symbol == Raises ? std::span(raised) : std::span<const Found>()));
  const Grid expected = Board({{{0, 5}, 3030}, {{1, 2}, 3040}, {{2, 4}, kGatheredOn + 30}, {{4, 4}, kGathered + 30}});
  EXPECT_EQ(boards.back(), expected);
  // The doll GathersOn adds the values of all coins to its own after every spin.
  boards.push_back(expected);
  ASSERT_EQ(ActsOn(expected).size(), 1U);
  boards.push_back(After(expected, ActsOn(expected).front(), kClosed));
  EXPECT_EQ(boards.back()[2][4], kGatheredOn + 60);
  const std::vector<DollSpin> steps = SpinsOf(boards);
  ASSERT_EQ(steps.size(), 3U);
  EXPECT_EQ(steps[1].last, 5);
  EXPECT_EQ(steps[2].landed, 6);
  EXPECT_EQ(steps[2].last, 7);
  // Dolls that gather coins are worth nothing without coins on the board.
  EXPECT_EQ(TenthsOn(Board({{{0, 5}, kGathered}, {{1, 5}, kGatheredOn}}), kClosed), 0);
}
