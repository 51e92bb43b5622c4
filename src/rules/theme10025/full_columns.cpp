#include "rules/theme10025/full_columns.h"

#include <algorithm>

namespace FullColumns {

bool IsFull(const std::vector<int>& column) { return !column.empty() && std::ranges::all_of(column, Stays); }

int LastOpen(const std::vector<int>& column) {
  const auto isOpen = [](int symbol) { return !Stays(symbol); };
  return std::ranges::count_if(column, isOpen) == 1 ? int(std::ranges::find_if(column, isOpen) - column.begin()) : -1;
}

// True if a new symbol has landed. A full column spins again, so all its symbols are new.
static bool HasLanded(const Grid& before, const Grid& after) {
  for (std::size_t x = 0; x < std::min(before.size(), after.size()); ++x)
    for (std::size_t y = 0; y < std::min(before[x].size(), after[x].size()); ++y)
      if (Stays(after[x][y]) && (!Stays(before[x][y]) || IsFull(before[x]))) return true;
  return false;
}

int Spins(const Courses& courses) {
  std::size_t boards = 1;
  for (const std::vector<Grid>& course : courses) boards = std::max(boards, course.size());
  return int(boards) - 1;
}

State StateAt(const Courses& courses, int spin) {
  State state{.boards = std::vector<Board>(courses.size())};
  for (int i = 0; i <= spin; ++i) {
    for (std::size_t b = 0; b < courses.size(); ++b) {
      const std::vector<Grid>& course = courses[b];
      Board& board = state.boards[b];
      board.isFull = {}, board.times = 0, board.winsGrand = false;
      if (i >= int(course.size())) {
        board.left = 0;
        continue;
      }
      const Grid& now = course[std::size_t(i)];
      if (i > 0) board.left = HasLanded(course[std::size_t(i - 1)], now) ? kSpins : std::max(board.left - 1, 0);
      const bool hadAll = std::ranges::count(board.wasFull, true) == kColumns;
      for (std::size_t x = 0; x < std::min(now.size(), std::size_t(kColumns)); ++x) {
        if (!IsFull(now[x])) continue;
        board.isFull[x] = board.wasFull[x] = true;
        ++board.times, ++state.paid;
      }
      board.winsGrand = !hadAll && std::ranges::count(board.wasFull, true) == kColumns;
    }
    if (state.paid >= kDoubleFrom)
      for (Board& board : state.boards) board.times *= 2;
  }
  return state;
}

std::vector<Prize> PrizesAt(const Courses& courses, int spin) {
  const State state = StateAt(courses, spin);
  std::vector<Prize> prizes;
  for (int b = 0; b < int(courses.size()); ++b)
    for (int x = 0; x < kColumns; ++x) {
      const Board& board = state.boards[std::size_t(b)];
      if (!board.isFull[std::size_t(x)]) continue;
      const std::vector<int>& column = courses[std::size_t(b)][std::size_t(spin)][std::size_t(x)];
      for (int y = 0; y < std::min(int(column.size()), kRows); ++y)
        prizes.push_back({b, {x, y}, column[std::size_t(y)], board.times});
    }
  for (int b = 0; b < int(courses.size()); ++b)
    if (state.boards[std::size_t(b)].winsGrand) prizes.push_back({b, {-1, -1}, kGrand});
  return prizes;
}

// Returns the prizes that are paid after the last spin. Full columns have been paid already.
std::vector<Prize> PrizesAfter(const Courses& courses) {
  std::vector<Prize> prizes;
  for (int b = 0; b < int(courses.size()); ++b) {
    if (courses[std::size_t(b)].empty()) continue;
    const Grid& last = courses[std::size_t(b)].back();
    for (int x = 0; x < int(last.size()); ++x)
      for (int y = 0; !IsFull(last[std::size_t(x)]) && y < int(last[std::size_t(x)].size()); ++y)
        if (const int symbol = last[std::size_t(x)][std::size_t(y)]; Stays(symbol))
          prizes.push_back({b, {x, y}, symbol});
  }
  return prizes;
}

}  // namespace FullColumns
