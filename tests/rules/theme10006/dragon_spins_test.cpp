#include "rules/theme10006/dragon_spins.h"

#include <gtest/gtest.h>

using namespace DragonSpins;

static Grid Board(std::initializer_list<std::pair<Cell, int>> symbols) {
  Grid board(5, std::vector<int>(3));
  for (const auto& [at, symbol] : symbols) board[std::size_t(at.x)][std::size_t(at.y)] = symbol;
  return board;
}

TEST(DragonSpins_10006, ADragonTakesAllCoinsAndBringsTheSpinsBack) {
  const Grid coins = Board({{{0, 0}, 3005}, {{4, 2}, 3050}});
  const Grid dragon = Board({{{0, 0}, 3005}, {{4, 2}, 3050}, {{3, 0}, kDragon}});
  const Grid one = Board({{{3, 0}, 3055}});
  EXPECT_EQ(Merged(dragon), one);

  const std::vector<Grid> boards = {coins, coins, dragon, one, one};
  struct Case {
    int shown, level, left;
    decltype(State::next) next;
  };
  for (const Case& expected : {Case{0, 0, 3, State::Spins}, Case{1, 0, 2, State::Spins}, Case{2, 0, 3, State::Merges},
                               Case{3, 1, 3, State::Spins}, Case{4, 1, 2, State::Spins}}) {
    const State state = StateAt(boards, expected.shown, false);
    EXPECT_EQ(state.level, expected.level) << expected.shown;
    EXPECT_EQ(state.left, expected.left) << expected.shown;
    EXPECT_EQ(state.next, expected.next) << expected.shown;
  }
}

// After the last spin of a super game, a dragon appears once, and brings three more spins.
TEST(DragonSpins_10006, ASuperGameHasExactlyOneMoreDragon) {
  const Grid coin = Board({{{1, 1}, 3010}}), dragon = Board({{{1, 1}, 3010}, {{2, 2}, kDragon}}),
             moved = Board({{{2, 2}, 3010}});
  const std::vector<Grid> boards = {coin, coin, coin, coin, dragon, moved, moved, moved, moved};
  EXPECT_EQ(StateAt(boards, 3, false).next, State::Ends);
  EXPECT_EQ(StateAt(boards, 3, true).next, State::GetsDragon);
  EXPECT_EQ(StateAt(boards, 4, true).next, State::Merges);
  EXPECT_EQ(StateAt(boards, 5, true).level, 1);
  EXPECT_EQ(StateAt(boards, 7, true).next, State::Spins);
  EXPECT_EQ(StateAt(boards, 8, true).next, State::Ends);
}

TEST(DragonSpins_10006, AFullBoardEndsTheGameUnlessItHasADragon) {
  Grid full(5, std::vector<int>(3, 3001));
  EXPECT_EQ(StateAt(std::vector<Grid>(1, full), 0, true).next, State::Ends);
  full[2][1] = kDragon;
  EXPECT_EQ(StateAt(std::vector<Grid>(1, full), 0, true).next, State::Merges);
}
