#include "rules/theme10008/helper_respins.h"

#include <gtest/gtest.h>

using namespace HelperRespins;

static Grid Board(std::initializer_list<std::pair<Cell, int>> symbols) {
  Grid board(5, std::vector<int>(4));
  for (const auto& [at, symbol] : symbols) board[std::size_t(at.x)][std::size_t(at.y)] = symbol;
  return board;
}

TEST(HelperRespins_10008, EachNewSymbolAddsASpin) {
  const Grid six = Board({{{0, 0}, 3010}}), eight = Board({{{0, 0}, 3010}, {{1, 0}, 3020}, {{4, 3}, 3020}});
  const std::vector<Grid> boards = {six, six, six, six, six, eight, eight, eight};
  EXPECT_EQ(SpinsAt(boards, 4), (Spins{1, 5}));
  EXPECT_EQ(SpinsAt(boards, 5), (Spins{2, 7}));
  EXPECT_EQ(SpinsAt(boards, 7), (Spins{0, 7}));
}

// Helpers are symbols that act once, and then leave.
//   2003: multiplies all coins by 10, but not jackpots
//   kPick: turns into a coin
TEST(HelperRespins_10008, HelpersDoTheirWorkAndLeave) {
  const Grid board = Board({{{0, 0}, 3002}, {{1, 1}, 21}, {{2, 2}, 2003}, {{3, 3}, kPick}});
  const Grid settled = Settled(board, 3030);
  EXPECT_EQ(settled, Board({{{0, 0}, 3020}, {{1, 1}, 21}, {{3, 3}, 3030}}));
  Grid next = settled;
  next[2][2] = 3001;
  EXPECT_EQ(SpinsAt(std::vector<Grid>{board, next}, 1), (Spins{5, 6}));
}

TEST(HelperRespins_10008, ThePowerPaysAllCoinsOfItsBoard) {
  const Grid power = Board({{{0, 0}, 3010}, {{1, 0}, 3040}, {{2, 0}, kPower}});
  const std::vector<Grid> boards = {power, Settled(power, 0)};
  EXPECT_EQ(PaidByPower(boards, 1), 50);
  EXPECT_EQ(Tenths(boards.back()), 50);
}
