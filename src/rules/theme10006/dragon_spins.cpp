#include "rules/theme10006/dragon_spins.h"

#include <algorithm>

#include "rules/hold_spins.h"

namespace DragonSpins {

static auto NextOf(const State& state, const Grid& board) {
  if (DragonOn(board)) return State::Merges;
  if (EmptyCells(board) == 0) return State::Ends;
  if (state.left > 0) return State::Spins;
  return state.hasSuper && state.level < kLastLevel ? State::GetsDragon : State::Ends;
}

State StateAt(std::span<const Grid> boards, int shown, bool isSuper) {
  State state{.hasSuper = isSuper};
  if (boards.empty()) return {.left = 0, .next = State::Ends};
  state.next = NextOf(state, boards.front());
  for (int i = 1; i <= std::min(shown, int(boards.size()) - 1); ++i) {
    const Grid &before = boards[std::size_t(i) - 1], &now = boards[std::size_t(i)];
    const bool hasLanded = EmptyCells(now) < EmptyCells(before);
    if (state.next == State::Merges) ++state.level;
    if (state.next == State::GetsDragon) state.hasSuper = false;
    state.left = state.next != State::Spins || hasLanded ? kSpins : state.left - 1;
    state.next = NextOf(state, now);
  }
  return state;
}

std::optional<Cell> DragonOn(const Grid& board) {
  for (int x = 0; x < int(board.size()); ++x) {
    const std::vector<int>& column = board[std::size_t(x)];
    const auto found = std::ranges::find(column, kDragon);
    if (found != column.end()) return Cell{x, int(found - column.begin())};
  }
  return {};
}

int Tenths(const Grid& board) {
  int tenths = 0;
  for (const std::vector<int>& column : board)
    for (const int symbol : column)
      if (IsCoin(symbol)) tenths += symbol - kNothing;
  return tenths;
}

Grid Merged(const Grid& board) {
  Grid merged = board;
  for (std::vector<int>& column : merged) std::ranges::fill(column, 0);
  if (const auto at = DragonOn(board)) merged[std::size_t(at->x)][std::size_t(at->y)] = kNothing + Tenths(board);
  return merged;
}

}  // namespace DragonSpins
