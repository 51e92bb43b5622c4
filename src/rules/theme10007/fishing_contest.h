#pragma once
// A contest between all players at a table. First, each hook pulls up the fish in its player's column. Then the largest
// fish are caught one by one.

#include <span>

#include "rules/cells.h"

namespace FishingContest {

constexpr int kPlayers = 5, kPoolRows = 4, kSpins = 3;
// kBox: a symbol that takes fish from other columns
constexpr int kFirstFish = 2023, kBox = 2027;
constexpr int PointsOf(int symbol) { return symbol >= kFirstFish && symbol < kBox ? (symbol - kFirstFish + 1) * 5 : 0; }

struct TableSpin {
  Grid pool;
  std::vector<Cell> robbed;    // cells of the fish whose points go to the symbol kBox
  std::vector<int> goldHooks;  // columns whose points count twice
};
// Returns the points in each cell of the pool. The symbol kBox has the points of the fish that it took.
Grid Robbed(const TableSpin& spin);
std::vector<int> ScoresOf(const TableSpin& spin);
std::vector<int> TotalsOf(std::span<const TableSpin> spins);
// each player's rank, from 0; with equal scores, the first player has the better rank
std::vector<int> RanksOf(std::span<const int> scores);

constexpr int kTurns[] = {0, 1, 2, 3, 4, 0, 1, 2, 0};  // for each turn: the rank of the player whose turn it is
// Returns each player's final points. `totals`: the points from all spins. `fish`: the points caught in each turn.
std::vector<int> FinalsOf(std::vector<int> totals, std::span<const int> fish);

}  // namespace FishingContest
