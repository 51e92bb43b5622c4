#include "rules/hold_spins.h"

#include <algorithm>

int EmptyCells(const Grid& grid) {
  std::ptrdiff_t empty = 0;
  for (const std::vector<int>& column : grid) empty += std::ranges::count(column, 0);
  return int(empty);
}

static int Landed(const Grid& before, const Grid& after) {
  int landed = 0;
  for (std::size_t x = 0; x < after.size(); ++x)
    for (std::size_t y = 0; y < after[x].size(); ++y) {
      const bool wasEmpty = x >= before.size() || y >= before[x].size() || before[x][y] == 0;
      landed += wasEmpty && after[x][y] != 0;
    }
  return landed;
}

int SpinsLeft(std::span<const Grid> boards, int shown, HoldRules rules) {
  const int last = std::min(shown, int(boards.size()) - 1);
  if (last >= 0 && EmptyCells(boards[std::size_t(last)]) == 0) return 0;
  int left = rules.spins;
  for (int i = 1; i <= last; ++i) {
    const int landed = Landed(boards[std::size_t(i - 1)], boards[std::size_t(i)]);
    --left;
    if (landed == 0) continue;
    if (rules.landed == HoldRules::Refills) left = rules.spins;
    if (rules.landed == HoldRules::AddsOne) ++left;
    if (rules.landed == HoldRules::AddsOneEach) left += landed;
  }
  return std::max(left, 0);
}

std::vector<Grid> UntilFull(std::vector<Grid> boards) {
  const auto full = std::ranges::find(boards, 0, EmptyCells);
  if (full != boards.end()) boards.erase(full + 1, boards.end());
  return boards;
}

std::vector<Grid> UntilOver(std::vector<Grid> boards, HoldRules rules) {
  std::size_t played = 0;
  while (played < boards.size() && SpinsLeft(boards, int(played), rules) > 0) ++played;
  boards.resize(std::min(played + 1, boards.size()));
  return boards;
}
