#include "rules/theme10025/full_columns.h"

#include <gtest/gtest.h>

using namespace FullColumns;

namespace {

constexpr int kTen = 3010;  // a coin that pays ten tenths of the bet

Grid Columns(int full) {
  Grid grid(kColumns, std::vector<int>(kRows));
  for (int x = 0; x < full; ++x) grid[std::size_t(x)].assign(kRows, kTen);
  return grid;
}
int Bets(const std::vector<Prize>& prizes) {
  int bets = 0;
  for (const Prize& prize : prizes) bets += prize.symbol == kTen ? prize.times : 0;
  return bets;
}

}  // namespace

TEST(FullColumns_10025, AFullColumnPaysAndSpinsAgain) {
  const Grid nothing(kColumns, std::vector<int>(kRows));
  Grid begin = nothing, filled = nothing, emptied = nothing;
  begin[0] = {3005, kTen, 0}, begin[2] = {0, 3002, 0};
  filled[0] = {3005, kTen, 3020, kTen};  // a cell more than the board has, which doesn't pay
  filled[2] = emptied[2] = begin[2];
  const Courses courses = {{begin, filled, emptied, emptied, emptied}};
  const int left[] = {3, 3, 2, 1, 0};
  for (int spin = 0; spin <= Spins(courses); ++spin)
    EXPECT_EQ(StateAt(courses, spin).boards[0].left, left[spin]) << spin;
  EXPECT_EQ(LastOpen(begin[0]), 2);
  EXPECT_EQ(LastOpen(begin[2]), -1);
  const std::vector<Prize> column = {{0, {0, 0}, 3005}, {0, {0, 1}, kTen}, {0, {0, 2}, 3020}};
  EXPECT_EQ(PrizesAt(courses, 1), column);
  EXPECT_EQ(PrizesAt(courses, 2), std::vector<Prize>{});
  EXPECT_EQ(PrizesAfter(courses), (std::vector<Prize>{{0, {2, 1}, 3002}}));
}

TEST(FullColumns_10025, CoinsThatLandInAPaidColumnAreNew) {
  EXPECT_EQ(StateAt({{Columns(0), Columns(0), Columns(1), Columns(1)}}, 3).boards[0].left, kSpins);
}

TEST(FullColumns_10025, SeveralColumnsAtOncePayMoreAndTheEleventhDoublesThem) {
  // Numbers of columns that get full at once: 4, 4, 1 and 2. The last two are the tenth and the eleventh column.
  const Courses courses = {{Columns(4), Columns(4), Columns(1), Columns(2)}};
  EXPECT_EQ(Bets(PrizesAt(courses, 0)), 4 * 12);
  EXPECT_EQ(Bets(PrizesAt(courses, 2)), 3);
  EXPECT_EQ(StateAt(courses, 3).paid, 11);
  EXPECT_EQ(Bets(PrizesAt(courses, 3)), 2 * 2 * 6);
}

TEST(FullColumns_10025, AllColumnsOfABoardWinGrandOnce) {
  const Courses courses = {{Columns(5), Columns(5)}, {Columns(4)}};
  const Prize grand{0, {-1, -1}, kGrand};
  EXPECT_EQ(std::ranges::count(PrizesAt(courses, 0), grand), 1);
  EXPECT_EQ(std::ranges::count(PrizesAt(courses, 1), grand), 0);
  // The second board has no spins left, as the server has sent no more results.
  EXPECT_EQ(StateAt(courses, 1).boards[1].left, 0);
  EXPECT_TRUE(PrizesAfter(courses).size() == 0);
}
