#include "rules/theme10007/fishing_contest.h"

#include <algorithm>
#include <functional>
#include <numeric>
#include <utility>

namespace FishingContest {

static int* CellAt(Grid& grid, Cell at) {
  if (at.x < 0 || at.x >= int(grid.size()) || at.y < 0 || at.y >= int(grid[std::size_t(at.x)].size())) return nullptr;
  return &grid[std::size_t(at.x)][std::size_t(at.y)];
}

Grid Robbed(const TableSpin& spin) {
  Grid points = spin.pool;
  int* box = nullptr;
  for (std::vector<int>& column : points)
    for (int& cell : column) {
      if (cell == kBox) box = &cell;
      cell = PointsOf(cell);
    }
  for (const Cell at : spin.robbed)
    if (int* const fish = CellAt(points, at); fish && box && fish != box) *box += std::exchange(*fish, 0);
  return points;
}

std::vector<int> ScoresOf(const TableSpin& spin) {
  std::vector<int> scores;
  for (const std::vector<int>& column : Robbed(spin)) {
    const bool isGold = std::ranges::count(spin.goldHooks, int(scores.size())) != 0;
    scores.push_back(std::accumulate(column.begin(), column.end(), 0) * (isGold ? 2 : 1));
  }
  return scores;
}

std::vector<int> TotalsOf(std::span<const TableSpin> spins) {
  std::vector<int> totals(kPlayers);
  for (const TableSpin& spin : spins) {
    const std::vector<int> scores = ScoresOf(spin);
    for (std::size_t i = 0; i < std::min(scores.size(), totals.size()); ++i) totals[i] += scores[i];
  }
  return totals;
}

std::vector<int> RanksOf(std::span<const int> scores) {
  std::vector<int> order(scores.size()), ranks(scores.size());
  std::iota(order.begin(), order.end(), 0);
  std::ranges::stable_sort(order, std::greater(), [&](int player) { return scores[std::size_t(player)]; });
  for (int rank = 0; rank < int(order.size()); ++rank) ranks[std::size_t(order[std::size_t(rank)])] = rank;
  return ranks;
}

std::vector<int> FinalsOf(std::vector<int> totals, std::span<const int> fish) {
  const std::vector<int> ranks = RanksOf(totals);
  for (std::size_t turn = 0; turn < std::min(fish.size(), std::size(kTurns)); ++turn)
    if (const auto player = std::ranges::find(ranks, kTurns[turn]); player != ranks.end())
      totals[std::size_t(player - ranks.begin())] += fish[turn];
  return totals;
}

}  // namespace FishingContest
