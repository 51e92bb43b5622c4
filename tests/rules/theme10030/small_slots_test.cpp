#include "rules/theme10030/small_slots.h"

#include <gtest/gtest.h>

#include <array>

TEST(SmallSlots_10030, ThreeSymbolsWinTheRightPrize) {
  using enum SmallWin;
  struct Row {
    std::array<int, 3> symbols;
    SmallWin win;
  };
  for (const Row& row : {Row{{1002, 1002, 1002}, Wild1},
                         {{1005, 1005, 1005}, Wild4},
                         {{1002, 1003, 1004}, AnyWild},
                         {{13, 1002, 13}, Bar1},
                         {{15, 15, 1005}, Bar3},
                         {{13, 14, 15}, AnyBar},
                         {{12, 12, 1005}, Blue7},
                         {{11, 1003, 1003}, Red7},
                         {{11, 12, 1003}, Any7},
                         {{11, 13, 12}, None},
                         {{1001, 1001, 1001}, None}})
    EXPECT_EQ(SmallWinOf(row.symbols), row.win) << row.symbols[0] << " " << row.symbols[1] << " " << row.symbols[2];
  EXPECT_EQ(SmallWinOf({}), None);
  EXPECT_EQ(JackpotOf(AnyWild), 9);
}
