#include "rules/lock_link.h"

#include <gtest/gtest.h>

#include <map>

using namespace LockLink;

namespace {

Grid Board(const std::map<Cell, int>& symbols) {
  Grid board(kColumns, std::vector<int>(kRows, 1));
  for (const auto& [at, symbol] : symbols) board[std::size_t(at.x)][std::size_t(at.y)] = symbol;
  return board;
}
// Returns a board with this number of coins. They fill the board row by row, from the lower left corner.
Grid Filled(int coins) {
  Grid board(kColumns, std::vector<int>(kRows));
  for (int i = 0; i < coins; ++i) board[std::size_t(i % kColumns)][std::size_t(kRows - 1 - i / kColumns)] = 3005;
  return board;
}

}  // namespace

TEST(LockLink, FramesTellHowFarAColumnIs) {
  using enum Frame::Kind;
  EXPECT_EQ(FramesOf(Board({{{0, 7}, 3001}, {{0, 6}, 3000}, {{2, 3}, 3004}, {{2, 5}, 3021}})),
            (std::vector<Frame>{{{0, 6}, 2, Plain}, {{2, 3}, 1, Plain}, {{2, 5}, 1, Plain}}));
  const Grid almost = Board({{{0, 7}, 3001}, {{0, 6}, 3001}, {{0, 4}, 3001}});
  EXPECT_EQ(FramesOf(almost), (std::vector<Frame>{{{0, 4}, 1, OneShort}, {{0, 6}, 2, OneShort}}));
  EXPECT_EQ(LastFree(almost, 0), (Cell{0, 5}));
  EXPECT_EQ(LastFree(almost, 1), std::nullopt);
  // Column 1 has only the rows 4 to 7. A coin in row 3 lies above the column, and doesn't count.
  EXPECT_EQ(FramesOf(Board({{{1, 3}, 3001}})), std::vector<Frame>{});
  EXPECT_EQ(FramesOf(Board({{{1, 4}, 3001}, {{1, 5}, 3001}, {{1, 6}, 3001}, {{1, 7}, 3001}})),
            (std::vector<Frame>{{{1, 4}, 4, Full}}));
}

TEST(LockLink, TheLastFullColumnWithAFireLinkBurns) {
  std::map<Cell, int> coins;
  for (const int column : {0, 1})
    for (int row = 4; row < kRows; ++row) coins[{column, row}] = row == 5 ? kFire : 3002;
  EXPECT_EQ(BurningColumn(Board(coins)), 1);
  coins[{1, 5}] = 3002;
  EXPECT_EQ(BurningColumn(Board(coins)), 0);
  coins.erase({0, 7});
  EXPECT_EQ(BurningColumn(Board(coins)), -1);
}

TEST(LockLink, ACoinsNumberSaysWhatItIsWorth) {
  struct Row {
    int symbol;
    Worth worth;
    int withFive;  // the coin's symbol after its value was raised by 5 tenths of the bet
  };
  constexpr Coins kCoins{.firstJackpot = 3021};
  for (const Row& row : {Row{3000, {}, 3005},
                         {3002, {.tenths = 2}, 3007},
                         {3020, {.tenths = 20}, 3025},
                         {3022, {.jackpot = 1}, 5005},
                         {3024, {.jackpot = 3}, 7005},
                         {4015, {15, 0}, 4020},
                         {6000, {0, 2}, 6005},
                         {8000, {1000, 3}, 8005}}) {
    EXPECT_EQ(kCoins.Of(row.symbol), row.worth) << row.symbol;
    EXPECT_EQ(kCoins.Raised(row.symbol, 3005), row.withFive) << row.symbol;
  }
  constexpr Coins kOtherCoins{.firstJackpot = 9021};
  // The wheel's result 4012 adds 12 tenths of the bet, because 4012 is 4000 + 12.
  EXPECT_EQ(kOtherCoins.Raised(3002, 4012), 3014);
  EXPECT_EQ(kOtherCoins.Raised(9022, 4012), 5012);
  EXPECT_EQ(kOtherCoins.Of(9023), (Worth{.jackpot = 2}));
  EXPECT_EQ(kOtherCoins.Of(3022), (Worth{.tenths = 22}));
}

TEST(LockLink, NoRaiseTurnsACoinIntoAJackpot) {
  constexpr Coins kHearts{.firstJackpot = 3021}, kFireballs{.firstJackpot = 9021};
  const Grid board = Board({{{0, 7}, 3015}, {{0, 6}, 3020}, {{0, 5}, 3022}, {{0, 4}, 3002}});
  for (const int by : {3001, 3002, 3003, 3004, 3006, 3008, 3009}) EXPECT_FALSE(kHearts.MayRaise(board, 0, by)) << by;
  for (const int by : {3005, 3010}) EXPECT_TRUE(kHearts.MayRaise(board, 0, by)) << by;
  EXPECT_TRUE(kFireballs.MayRaise(board, 0, 3001));
}

TEST(LockLink, CoinsOpenTheRowsOfTheBonus) {
  EXPECT_EQ(OpenRow(Filled(7)), 4);
  EXPECT_EQ(MissingFor(Filled(7), 0), 1);
  EXPECT_EQ(MissingFor(Filled(7), 3), 13);
  EXPECT_EQ(OpenRow(Filled(8)), 3);
  EXPECT_EQ(MissingFor(Filled(8), 0), 0);
  EXPECT_EQ(OpenRow(Filled(20)), 0);

  Grid closed = Filled(3);
  closed[4][0] = 3005;  // a coin in a closed row doesn't bring back the respins
  const Grid boards[] = {Filled(3), Filled(3), Filled(4), Filled(4), closed};
  const int left[] = {3, 2, 3, 2, 1};
  for (int i = 0; i < 5; ++i) EXPECT_EQ(RespinsLeft(boards, i), left[i]) << i;
}
