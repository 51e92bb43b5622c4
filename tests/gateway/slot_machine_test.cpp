#include "gateway/play/slot_machine.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"

#include <gtest/gtest.h>

namespace {

constexpr std::int32_t kWild = 1001, kDouble = 1002, kScatter = 20;

// A machine with three reels of three rows. A bet consists of 10 base bets.
struct Small : SlotMachine {
  Small() {
    defaultBet = 100, baseBet = 10;
    wilds = {kWild, kDouble};
    scatters = {kScatter};
    freeSpins = {{2, 8}};
    pays = {{1, {50}}, {2, {5}}};
    lines[1] = {{{0, 0}, {1, 0}, {2, 0}}, {{0, 2}, {1, 2}, {2, 2}}};
  }
  // Returns the result of a board, which is given row by row.
  Result Judged(std::int32_t wheelId, const std::vector<std::vector<std::int32_t>>& rows,
                const std::vector<Cell>& wildCells = {}) const {
    Slot2::TWheelInfo window;
    for (std::size_t reel = 0; reel < rows.front().size(); ++reel) {
      Slot2::TReelInfo column;
      for (const auto& row : rows) column.symbols.push_back(row[reel]);
      window.reels.push_back(std::move(column));
    }
    Result result{.window = std::move(window)};
    EvaluateAsWild(wildCells, result, {.wheel = wheelId, .bet = 100});
    return result;
  }
  std::int32_t Times(const Result& result, std::span<const Cell> cells) const override {
    std::int32_t times = 1;
    for (const Cell at : cells)
      if (result.window->reels[std::size_t(at.x)]->symbols[std::size_t(at.y)] == kDouble) times *= 2;
    return times;
  }
};

}  // namespace

TEST(SlotMachine, LinesAndWaysPayWhatStandsOnThem) {
  constexpr std::int32_t kLines = 1, kWays = 2;
  struct {
    std::int32_t wheel;
    std::vector<std::vector<std::int32_t>> rows;
    std::int64_t win;
    std::size_t wins;
  } const boards[] = {
      {kLines, {{2, 2, 2}, {1, 1, 1}, {2, 1, 2}}, 50, 1},
      {kLines, {{2, kWild, 2}, {0, 0, 0}, {kWild, 1, 1}}, 550, 2},
      {kLines, {{2, kDouble, kDouble}, {0, 0, 0}, {2, 2, 0}}, 200, 1},
      {kLines, {{kWild, kWild, kWild}, {0, 0, 0}, {0, 0, 0}}, 500, 1},  // wilds alone pay as the best symbol
      {kWays, {{2, 2, 1}, {2, 1, 2}, {1, 2, 2}}, 2 * 2 * 2 * 50 + 500, 2},
      {kWays, {{2, kWild, 2}, {0, 2, 0}, {0, 0, 0}}, 100, 1},
      {kWays, {{2, kDouble, 2}, {0, 0, 0}, {0, 0, 0}}, 100, 1},
      {kWays, {{kWild, kWild, kWild}, {0, 0, 0}, {0, 0, 0}}, 0, 0},
      {kWays, {{2, 2, 1}, {2, 2, 1}, {2, 2, 1}}, 0, 0},
  };
  const Small machine;
  for (const auto& board : boards) {
    const auto result = machine.Judged(board.wheel, board.rows);
    EXPECT_EQ(result.win, board.win) << &board - boards;
    EXPECT_EQ(result.lines.size() + result.ways.size(), board.wins) << &board - boards;
  }
  const auto way = machine.Judged(kWays, {{2, kWild, 2}, {0, 2, 0}, {0, 0, 2}}).ways.front().winPos;
  std::vector<std::pair<int, int>> cells;
  for (const auto& at : way) cells.emplace_back(at->x, at->y);
  EXPECT_EQ(cells, (std::vector<std::pair<int, int>>{{0, 0}, {1, 0}, {1, 1}, {2, 0}, {2, 2}}));
}

TEST(SlotMachine, ScattersCountOnAllReels) {
  const Small machine;
  EXPECT_EQ(machine.Judged(1, {{20, 2, 2}, {0, 0, 0}, {0, 0, 0}}).freeSpins, 0);
  EXPECT_EQ(machine.Judged(1, {{20, 2, 2}, {0, 0, 20}, {0, 0, 20}}).freeSpins, 8);
}

TEST(SlotMachine, WildsThatStayOnTheReelsReplaceTheSymbolsBelow) {
  const Small machine;
  const auto result = machine.Judged(1, {{2, 20, 2}, {0, 20, 0}, {0, 0, 0}}, {{1, 0}});
  EXPECT_EQ(result.win, 50);
  EXPECT_EQ(result.scatters, 1U);
  EXPECT_EQ(result.window->reels[1]->symbols.front(), 20);
}
