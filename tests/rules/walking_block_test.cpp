#include "rules/walking_block.h"

#include <gtest/gtest.h>

namespace {

Grid Board(int rows, const std::map<Cell, int>& symbols) {
  Grid board(5, std::vector<int>(std::size_t(rows)));
  for (const auto& [at, symbol] : symbols) board[std::size_t(at.x)][std::size_t(at.y)] = symbol;
  return board;
}

struct Row {
  const char* what;
  int rows;
  Block before;
  std::map<Cell, int> board;
  // Each step as a letter, the cell, and the number of spins that the step brings.
  std::string steps;
  Block after;
};

std::string Told(const std::vector<BlockStep>& steps) {
  std::string told;
  for (const BlockStep& step : steps) {
    told += std::string(told.empty() ? "" : " ") + "cgwG"[step.what] + std::to_string(step.at.x) +
            std::to_string(step.at.y);
    if (step.spins > 0) told += "+" + std::to_string(step.spins);
  }
  return told;
}

}  // namespace

TEST(WalkingBlock, CollectsWalksAndGrows) {
  const Row rows[] = {
      {"coins only where it stands, by column",
       5,
       {{0, 3}, {2, 2}, 0},
       {{{0, 4}, 5010}, {{1, 3}, 5005}, {{0, 3}, 21}, {{2, 3}, 5100}},
       "c03 c04 c13",
       {{0, 3}, {2, 2}, 0}},
      {"a coin left behind is lost, also when it walks over it",
       5,
       {{0, 3}, {2, 2}, 0},
       {{{2, 3}, 5100}, {{4, 0}, 6010}},
       "w30 g40",
       {{3, 0}, {2, 2}, 1}},
      {"of two as near the lower one, then the right one",
       5,
       {{2, 2}, {2, 2}, 0},
       {{{1, 0}, 6001}, {{0, 1}, 6001}},
       "w01 g01 w00 g10",
       {{0, 0}, {2, 2}, 2}},
      {"of two as near in one row the right one",
       5,
       {{1, 2}, {3, 3}, 5},
       {{{0, 0}, 6001}, {{4, 0}, 6001}},
       "w20 g40 w00 g00",
       {{0, 0}, {3, 3}, 7}},
      {"two gems in one cell: the first makes it grow",
       8,
       {{0, 6}, {2, 2}, 3},
       {{{2, 7}, 6010}, {{4, 2}, 60206000}, {{0, 0}, 6005}},
       "w16 g27 w32 g42 G21+3 g42+1 w00 g00",
       {{0, 0}, {3, 3}, 7}},
      {"it grows to the left at the right edge, and down at the top",
       5,
       {{0, 3}, {2, 2}, 4},
       {{{4, 0}, 6010}},
       "w30 g40 G20+3",
       {{2, 0}, {3, 3}, 5}},
      {"it takes what it covers by growing",
       5,
       {{0, 3}, {2, 2}, 4},
       {{{0, 3}, 6001}, {{2, 2}, 6001}},
       "g03 G02+3 g22",
       {{0, 2}, {3, 3}, 6}},
      {"on five rows it stops at the whole board",
       5,
       {{0, 0}, {5, 5}, 14},
       {{{0, 0}, 6001}},
       "g00",
       {{0, 0}, {5, 5}, 15}},
      {"on eight rows it goes on upwards",
       8,
       {{0, 3}, {5, 5}, 14},
       {{{0, 3}, 6001}},
       "g03 G02+2",
       {{0, 2}, {5, 6}, 15}},
  };
  for (const Row& row : rows) {
    SCOPED_TRACE(row.what);
    Block block = row.before;
    EXPECT_EQ(Told(Collect(block, Board(row.rows, row.board), CashSymbol10065)), row.steps);
    EXPECT_EQ(block, row.after);
  }
}

TEST(WalkingBlock, AWholeBonusHasTheRightNumberOfSpins) {
  const auto spins = [](int rows, int gems) {
    Block block = Block::Begin(rows);
    int brought = 0;
    for (int i = 0; i < gems; ++i)
      for (const BlockStep& step : Collect(block, Board(rows, {{{i % 5, i % rows}, 4010}}), CashSymbol10054))
        brought += step.spins;
    return brought;
  };
  EXPECT_EQ(spins(5, 4), 0);
  EXPECT_EQ(spins(5, 12), 6);
  EXPECT_EQ(spins(5, 13), 6);
  EXPECT_EQ(spins(8, 21), 13);
}

TEST(WalkingBlock, AMeterShowsTheWayToTheNextSize) {
  for (const auto& [gems, rows, has, needs] : std::vector<std::array<int, 4>>{{0, 5, 0, 5},
                                                                              {4, 5, 4, 5},
                                                                              {5, 5, 0, 4},
                                                                              {11, 5, 2, 3},
                                                                              {12, 5, 0, 0},
                                                                              {12, 8, 0, 3},
                                                                              {20, 8, 2, 3},
                                                                              {21, 8, 0, 0}}) {
    const GemMeter meter = GemsOf(gems, rows);
    EXPECT_EQ(meter.has, has) << gems;
    EXPECT_EQ(meter.needs, needs) << gems;
  }
}

TEST(WalkingBlock, SymbolNumbersNameTheirPrizes) {
  using Prizes = std::vector<BlockPrize>;
  struct {
    BlockSymbol (*read)(int);
    int symbol;
    decltype(BlockSymbol::kind) kind;
    Prizes prizes;
  } const rows[] = {
      {CashSymbol10054, 3015, BlockSymbol::Coin, {{.tenths = 15}}},
      {CashSymbol10054, 3000, BlockSymbol::Coin, {{.tenths = 10}}},
      {CashSymbol10054, 4002, BlockSymbol::Gem, {{.tenths = 2}}},
      {CashSymbol10054, 122, BlockSymbol::Coin, {{.jackpot = 1}}},
      {CashSymbol10054, 221, BlockSymbol::Gem, {{.jackpot = 0}}},
      {CashSymbol10054, 1001, BlockSymbol::Other, {}},
      {CashSymbol10065, 50105000, BlockSymbol::Coin, {{.tenths = 10}, {.isSpin = true}}},
      {CashSymbol10065, 1256123, BlockSymbol::Gem, {{.jackpot = 4}, {.tenths = 123}}},
      {CashSymbol10065, 4010, BlockSymbol::Other, {}},
  };
  for (const auto& row : rows) {
    EXPECT_EQ(row.read(row.symbol).kind, row.kind) << row.symbol;
    EXPECT_EQ(row.read(row.symbol).prizes, row.prizes) << row.symbol;
  }
}
