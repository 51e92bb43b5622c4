#include "rules/theme10011/thunder.h"

#include <gtest/gtest.h>

namespace Thunder {

static bool operator==(const Spins& a, const Spins& b) { return a.played == b.played && a.all == b.all; }

namespace {

TEST(Thunder_10011, NeighboursThatTouchARowShareAFrame) {
  struct Case {
    const char* name;
    std::vector<int> tops;
    std::vector<Frame> frames;
  };
  const Case kCases[] = {
      {"one row apart", {-1, 0, 1, -1, -1}, {{1, 0, 4, 2}}},
      {"corner to corner", {0, 3, -1, -1, -1}, {{0, 0, 3, 1}, {1, 3, 3, 1}}},
      {"a gap between them", {-1, 2, -1, 2, -1}, {{1, 2, 3, 1}, {3, 2, 3, 1}}},
      {"a stair", {0, 2, 4, 5, 1}, {{0, 0, 8, 4}, {4, 1, 3, 1}}},
  };
  for (const Case& c : kCases) EXPECT_EQ(FramesOf(c.tops), c.frames) << c.name;
}

class Respins_10011 : public testing::Test {
 protected:
  Respins_10011() : begin(kColumns, std::vector<int>(kAllRows)) {
    for (std::vector<int>& column : begin) column[8] = column[9] = kLocked;
    std::fill_n(begin[0].begin(), kRows, kBonus);
  }
  static Grid With(Grid board, std::map<Cell, int> more) {
    for (const auto& [at, symbol] : more) board[std::size_t(at.x)][std::size_t(at.y)] = symbol;
    return board;
  }
  Grid begin;
};

TEST_F(Respins_10011, SpecialsActFromTheTopAndStayWithinTheOpenRows) {
  const std::vector<Grid> course = {begin, With(begin, {{{1, 7}, kSpread}, {{4, 0}, kOpen}})};
  EXPECT_EQ(Acting(course, 1), (std::vector<Cell>{{4, 0}, {1, 7}}));
  const Grid after = Acted(course, 1);  // kOpen opens another row first, and then kSpread can reach this row
  EXPECT_EQ(OpenRows(after), 9);
  EXPECT_EQ(after[2], (std::vector<int>{0, 0, 0, 0, 0, 0, kBonus, kBonus, kBonus, kLocked}));
  EXPECT_EQ(after[3][7], 0);
  EXPECT_EQ(after[3][8], kBonus);
}

TEST_F(Respins_10011, TheBoardOfASpreadIsNoSpinOfItsOwn) {
  std::vector<Grid> course = {begin, With(begin, {{{2, 2}, kSpread}})};
  course.push_back(Acted(course, 1));
  course.push_back(course.back());                            // a spin in which nothing lands
  course.push_back(With(course.back(), {{{4, 7}, kRaise}}));  // a spin in which a symbol lands
  EXPECT_EQ(NextSpin(course, 0), 1);
  EXPECT_EQ(NextSpin(course, 1), 3);
  EXPECT_EQ(SpinsAt(course, 1), (Spins{1, 4}));
  EXPECT_EQ(SpinsAt(course, 3), (Spins{2, 4}));
  EXPECT_EQ(SpinsAt(course, 4), (Spins{3, 5}));
  EXPECT_EQ(LevelOf(course.back()), 1);
}

}  // namespace
}  // namespace Thunder
