#include "rules/theme10015/cannons.h"

#include <gtest/gtest.h>

using namespace Cannons;

namespace {

// Returns three boards that are empty except for these symbols.
Grid With(std::vector<std::pair<Cell, int>> symbols) {
  Grid boards(kBoards * kColumns, std::vector<int>(kRows));
  for (const auto& [at, symbol] : symbols) boards[std::size_t(at.x)][std::size_t(at.y)] = symbol;
  return boards;
}

std::vector<int> Lefts(const std::vector<Grid>& course, int board, std::vector<int> open,
                       std::vector<Shot> shots = {}) {
  std::vector<int> lefts;
  for (int shown = 0; shown < int(course.size()); ++shown)
    lefts.push_back(StatesAt(course, shown, open, shots)[std::size_t(board)].left);
  return lefts;
}

}  // namespace

TEST(Cannons_10015, ANewCoinBringsBackTheSpinsOfItsBoardOnly) {
  const Grid begin = With({{{0, 0}, 2005}, {{5, 0}, 2005}}),
             more = With({{{0, 0}, 2005}, {{5, 0}, 2005}, {{1, 2}, 2003}});
  const std::vector<Grid> course = {begin, begin, more, more, more, more};
  EXPECT_EQ(Lefts(course, Red, {Red, Green}), (std::vector{3, 2, 3, 2, 1, 0}));
  EXPECT_EQ(Lefts(course, Green, {Red, Green}), (std::vector{3, 2, 1, 0, 0, 0}));
  EXPECT_EQ(Lefts(course, Blue, {Red, Green}), (std::vector{0, 0, 0, 0, 0, 0}));
}

TEST(Cannons_10015, AShotWakesABoardThatRests) {
  const Grid begin = With({{{5, 0}, 2005}}), cannon = With({{{5, 0}, 2005}, {{2, 1}, 7002}});
  const std::vector<Grid> course = {begin, cannon, begin, begin, begin};
  const std::vector<Shot> shots = {{.shown = 1, .at = {5, 0}, .tenths = 10}};
  EXPECT_EQ(Lefts(course, Green, {Red}, shots), (std::vector{0, 3, 2, 1, 0}));
  EXPECT_EQ(Lefts(course, Red, {Red}, shots), (std::vector{3, 3, 2, 1, 0}));
  EXPECT_EQ(Acted(course, 1, shots)[5][0], 2015);
  // The server's next boards already include what the shot has added to this coin, so Acted must not add it again.
  EXPECT_EQ(Acted(course, 2, shots)[5][0], 2005);
}

TEST(Cannons_10015, AFullBoardRests) {
  std::vector<std::pair<Cell, int>> all;
  for (int x = 0; x < kColumns; ++x)
    for (int y = 0; y < kRows; ++y) all.push_back({{x, y}, 2005});
  const Grid full = With(all);
  all.back().second = 7001;
  const std::vector<Grid> course = {With(all), full};
  // A cannon disappears after its shot. So a board that is full with a cannon spins once more.
  EXPECT_TRUE(StatesAt(course, 0, std::vector{0}, {})[Red].Turns());
  const State end = StatesAt(course, 1, std::vector{0}, {})[Red];
  EXPECT_TRUE(end.isFull && end.hasTurned && !end.Turns());
}

// A green coin (5020) adds its value to the plain coins on its board (2005 and 2010).
TEST(Cannons_10015, AGreenCoinPaysThePlainOnesOfItsBoard) {
  const std::vector<std::pair<Cell, int>> old = {{{5, 0}, 2005}, {{6, 0}, 3001}, {{0, 0}, 2005}, {{7, 1}, 5003}};
  auto now = old;
  now.push_back({{8, 0}, 5020}), now.push_back({{9, 2}, 2010});
  const std::vector<Grid> course = {With(old), With(now)};
  EXPECT_EQ(Acted(course, 1, {}),
            With({{{5, 0}, 2025}, {{6, 0}, 3001}, {{0, 0}, 2005}, {{7, 1}, 5003}, {{8, 0}, 5020}, {{9, 2}, 2030}}));
}

TEST(Cannons_10015, ABlueCoinGrowsWithEachSpinOfItsBoard) {
  const Grid begin = With({{{10, 0}, 2005}}), blue = With({{{10, 0}, 2005}, {{11, 1}, 6020}});
  const std::vector<Grid> course = {begin, begin, blue, blue, blue, blue, blue};
  std::vector<int> growths;
  for (int shown = 0; shown < int(course.size()); ++shown)
    growths.push_back(GrowthsOf(course, shown, {11, 1}, std::vector{int(Blue)}, {}));
  EXPECT_EQ(growths, (std::vector{0, 0, 1, 2, 3, 4, 4}));
}

TEST(Cannons_10015, RaisedCoinsStayWhatTheyAre) {
  const struct {
    int symbol, by, raised;
  } kRows[] = {{2005, 10, 2015}, {4990, 30, 4999}, {3002, 10, 3002}, {4001, 10, 4001}, {0, 10, 0}, {7002, 5, 7002}};
  for (const auto& row : kRows) EXPECT_EQ(Raised(row.symbol, row.by), row.raised) << row.symbol;
}
