#include "rules/theme10005/witch.h"

#include <gtest/gtest.h>

#include <map>

using namespace Witch;

// Returns the number of spins left for each column after `shown` boards. "F": the column is full.
static std::string Left(const std::vector<Grid>& boards, std::size_t shown) {
  std::string left;
  for (const Column& column : ColumnsAt(boards, shown)) left += column.isFull ? "F" : std::to_string(column.left);
  return left;
}

TEST(WitchColumns_10005, TurnThreeTimesAndAgainAfterEachNewOrb) {
  const auto board = [](const std::map<Cell, int>& orbs) {
    Grid grid(kReels, std::vector<int>(kRows));
    for (const auto& [at, orb] : orbs) grid[std::size_t(at.x)][std::size_t(at.y)] = orb;
    return grid;
  };
  const std::map<Cell, int> begin = {{{0, 0}, 2001}, {{2, 1}, 2002}, {{4, 3}, 2003}};
  auto more = begin;
  more[{2, 2}] = 2004;
  auto full = more;
  full[{2, 0}] = full[{2, 3}] = 2001;
  const std::vector<Grid> boards = {board(begin), board(begin), board(more), board(more), board(full), board(full)};
  constexpr const char* kExpected[] = {"30303", "20202", "10301", "00200", "00F00", "00F00"};
  for (std::size_t shown = 0; shown < boards.size(); ++shown) EXPECT_EQ(Left(boards, shown), kExpected[shown]) << shown;
  // Without coins at the start, all columns spin. A new coin gives its column three spins again.
  EXPECT_EQ(Left({board({}), board({{{1, 1}, 2001}})}, 1), "23222");
}
