#include "rules/theme10009/dolls.h"

#include <algorithm>

namespace Dolls {

static int& At(Grid& board, Cell at) { return board[std::size_t(at.x)][std::size_t(at.y)]; }

std::vector<Found> AllOf(const Grid& board, bool (*which)(int symbol)) {
  std::vector<Found> all;
  for (int x = 0; x < int(board.size()); ++x)
    for (int y = 0; y < int(board[std::size_t(x)].size()); ++y)
      if (const int symbol = board[std::size_t(x)][std::size_t(y)]; which(symbol)) all.push_back({{x, y}, symbol});
  return all;
}

std::vector<Found> ActsOn(const Grid& board) {
  constexpr bool (*kOrder[])(int) = {
      [](int symbol) { return symbol == Raises; }, [](int symbol) { return symbol == RaisesOn; },
      [](int symbol) { return symbol == Doubles; }, [](int symbol) { return symbol == Gathers; },
      [](int symbol) { return symbol == GathersOn || symbol >= kGatheredOn; }};
  std::vector<Found> acts;
  for (const auto which : kOrder)
    for (const Found& doll : AllOf(board, which)) acts.push_back(doll);
  return acts;
}

Grid After(Grid board, const Found& doll, int closed, std::span<const Found> raised) {
  constexpr int kMaxTenths = kGathered - 1;
  int gathered = 0;
  for (const auto& [at, symbol] : AllOf(board, IsCoin)) {
    if (at.y < closed) continue;
    gathered += Tenths(symbol);
    if (doll.symbol == Doubles) At(board, at) = std::min(kCoin + 2 * Tenths(symbol), kMaxTenths);
  }
  for (const auto& [at, more] : raised) At(board, at) = std::min(At(board, at) + more, kMaxTenths);
  if (doll.symbol == Gathers) At(board, doll.at) = std::min(kGathered + gathered, kGatheredOn - 1);
  if (doll.symbol == GathersOn || doll.symbol >= kGatheredOn)
    At(board, doll.at) = kGatheredOn + Tenths(doll.symbol) + gathered;
  if (Leaves(doll.symbol)) At(board, doll.at) = 0;
  return board;
}

std::vector<DollSpin> SpinsOf(std::span<const Grid> boards) {
  std::vector<DollSpin> steps(boards.empty() ? 0 : 1);
  while (!steps.empty() && steps.back().last + 1 < int(boards.size())) {
    const Grid before = Staying(boards[std::size_t(steps.back().last)]);
    DollSpin step{.landed = steps.back().last + 1, .after = steps.back().after};
    const Grid& now = boards[std::size_t(step.landed)];
    Stage& stage = step.after;
    --stage.left;
    for (const auto& [at, symbol] : AllOf(now, [](int any) { return any != 0; })) {
      const bool isNew = before.at(std::size_t(at.x)).at(std::size_t(at.y)) == 0;
      if (isNew && at.y >= steps.back().after.closed) stage.left = stage.total;
    }
    for (const Found& doll : AllOf(now, Leaves)) {
      if (doll.symbol == AddsSpin) stage.left = ++stage.total;
      if (doll.symbol == OpensRow) stage.closed = std::max(stage.closed - 1, 0);
    }
    step.last = std::min(step.landed + int(ActsOn(now).size()), int(boards.size()) - 1);
    steps.push_back(step);
  }
  return steps;
}

Grid Staying(Grid board) {
  for (const auto& [at, symbol] : AllOf(board, Leaves)) At(board, at) = 0;
  return board;
}

int TenthsOn(const Grid& board, int closedRows) {
  int tenths = 0;
  for (const auto& [at, symbol] : AllOf(board, [](int any) { return Tenths(any) > 0; }))
    if (at.y >= closedRows) tenths += Tenths(symbol);
  return tenths;
}

}  // namespace Dolls
