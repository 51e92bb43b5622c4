#pragma once
// A contest of a whole table. Each player has a column of a pool: his hook brings up what is in it. Then the pool's
// largest fish are caught one by one, and whoever was better before has more turns. The server plays it to know what it
// pays, the game to show it.

#include <span>

#include "rules/cells.h"

namespace FishingContest {

constexpr int kPlayers = 5, kDeep = 4, kSpins = 3;
constexpr int kFirstFish = 2023, kBox = 2027;  // the box begins empty
constexpr int PointsOf(int symbol) { return symbol >= kFirstFish && symbol < kBox ? (symbol - kFirstFish + 1) * 5 : 0; }

struct TableSpin {
  Grid pool;
  std::vector<Cell> robbed;    // these go into the box before anybody fishes
  std::vector<int> goldHooks;  // columns that count twice
};
Grid Robbed(const TableSpin& spin);                // points in each cell, with the box filled
std::vector<int> ScoresOf(const TableSpin& spin);  // of each player
std::vector<int> TotalsOf(std::span<const TableSpin> spins);
std::vector<int> RanksOf(std::span<const int> scores);  // of each player, from 0; of equals the first one is better

constexpr int kTurns[] = {0, 1, 2, 3, 4, 0, 1, 2, 0};  // which rank takes them
// What each player has in the end. `fish`: of each turn.
std::vector<int> FinalsOf(std::vector<int> totals, std::span<const int> fish);

}  // namespace FishingContest
