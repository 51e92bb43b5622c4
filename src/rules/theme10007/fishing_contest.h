#pragma once
// A contest between all players at a table. Each hook pulls up the fish in its player's column of the pool. Then the
// pool's largest fish are caught one by one, and players with more points have more turns. The server uses these rules
// to pay, the game to show it.

#include <span>

#include "rules/cells.h"

namespace FishingContest {

constexpr int kPlayers = 5, kDeep = 4, kSpins = 3;
constexpr int kFirstFish = 2023, kBox = 2027;  // kBox: a box, empty at first
constexpr int PointsOf(int symbol) { return symbol >= kFirstFish && symbol < kBox ? (symbol - kFirstFish + 1) * 5 : 0; }

struct TableSpin {
  Grid pool;
  std::vector<Cell> robbed;    // fish that go into the box before the hooks act
  std::vector<int> goldHooks;  // columns that count twice
};
Grid Robbed(const TableSpin& spin);                // points in each cell, with the box filled
std::vector<int> ScoresOf(const TableSpin& spin);  // of each player
std::vector<int> TotalsOf(std::span<const TableSpin> spins);
std::vector<int> RanksOf(std::span<const int> scores);  // of each player, from 0; of equal ones, the first is better

constexpr int kTurns[] = {0, 1, 2, 3, 4, 0, 1, 2, 0};  // the rank whose player has each turn
// The final points of each player. `fish`: the points caught in each turn.
std::vector<int> FinalsOf(std::vector<int> totals, std::span<const int> fish);

}  // namespace FishingContest
