#include "rules/theme10011/thunder.h"

#include <algorithm>

namespace Thunder {

std::vector<Frame> FramesOf(std::span<const int> tops) {
  std::vector<Frame> frames;
  for (int column = 0; column < int(tops.size()); ++column) {
    const int top = tops[std::size_t(column)];
    if (top < 0) continue;
    const int left = column > 0 ? tops[std::size_t(column) - 1] : -1;
    if (left < 0 || std::abs(left - top) >= kScatterRows) {
      frames.push_back({.column = column, .top = top, .rows = kScatterRows});
      continue;
    }
    Frame& frame = frames.back();
    const int end = std::max(frame.top + frame.rows, top + kScatterRows);
    frame.top = std::min(frame.top, top);
    frame.rows = end - frame.top;
    ++frame.width;
  }
  return frames;
}

int LevelOf(const Grid& board) {
  std::ptrdiff_t raises = 0;
  for (const std::vector<int>& column : board) raises += std::ranges::count(column, kRaise);
  return int(std::min<std::ptrdiff_t>(raises, kLevels - 1));
}

int OpenRows(const Grid& board) {
  return board.empty() ? 0 : int(std::ranges::find(board.front(), kLocked) - board.front().begin());
}

std::vector<Cell> Acting(Course course, int shown) {
  std::vector<Cell> cells;
  if (shown <= 0 || shown >= int(course.size())) return cells;
  const Grid &before = course[std::size_t(shown) - 1], &now = course[std::size_t(shown)];
  for (int y = 0; y < kAllRows; ++y)
    for (int x = 0; x < std::min(int(before.size()), int(now.size())); ++x) {
      const std::vector<int>&old = before[std::size_t(x)], &column = now[std::size_t(x)];
      if (std::size_t(y) < std::min(old.size(), column.size()) && IsSpecial(column[std::size_t(y)]) &&
          !IsSpecial(old[std::size_t(y)]))
        cells.push_back({x, y});
    }
  return cells;
}

void Act(Grid& board, Cell special) {
  const int symbol = board.at(std::size_t(special.x)).at(std::size_t(special.y)), open = OpenRows(board);
  if (symbol == kOpen && open < int(board.front().size()))
    for (std::vector<int>& column : board) column[std::size_t(open)] = kBonus;
  if (symbol != kSpread) return;
  for (int x = std::max(special.x - 1, 1); x <= std::min(special.x + 1, int(board.size()) - 1); ++x)
    for (int y = std::max(special.y - 1, 0); y <= std::min(special.y + 1, open - 1); ++y)
      if (int& cell = board[std::size_t(x)][std::size_t(y)]; cell == 0) cell = kBonus;
}

Grid Acted(Course course, int shown) {
  Grid board = course[std::size_t(shown)];
  for (const Cell special : Acting(course, shown)) Act(board, special);
  return board;
}

int NextSpin(Course course, int shown) {
  int next = shown + 1;
  for (const Cell at : Acting(course, shown))
    next += course[std::size_t(shown)][std::size_t(at.x)][std::size_t(at.y)] == kSpread;
  return next;
}

Spins SpinsAt(Course course, int shown) {
  const auto held = [](const Grid& board) {
    std::ptrdiff_t count = 0;
    for (const std::vector<int>& column : board)
      count += std::ranges::count_if(column, [](int symbol) { return symbol > 0; });
    return count;
  };
  Spins spins;
  int at = 0;
  for (int next = NextSpin(course, 0); next <= shown && next < int(course.size()); next = NextSpin(course, next)) {
    ++spins.played;
    spins.all += held(course[std::size_t(next)]) > held(Acted(course, at));
    at = next;
  }
  return spins;
}

}  // namespace Thunder
