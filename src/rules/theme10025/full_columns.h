#pragma once
// A hold-and-spin on one board or two. A full column pays, and its cells spin again. Several full columns at once pay
// more.

#include <array>

#include "rules/cells.h"

namespace FullColumns {

constexpr int kColumns = 5, kRows = 3, kSpins = 3, kDoubleFrom = 11, kFirstJackpot = 21, kGrand = 24;

constexpr bool Stays(int symbol) { return symbol >= 3000 || (symbol >= kFirstJackpot && symbol <= kGrand); }
bool IsFull(const std::vector<int>& column);
int LastOpen(const std::vector<int>& column);  // the row of the column's only open cell; -1: none, or several

// For each board: its symbols at the start, then after each spin.
using Courses = std::vector<std::vector<Grid>>;

struct Board {
  int left = kSpins;  // number of remaining spins; 0: the board has stopped
  // `isFull`: columns that this spin has filled. `wasFull`: columns that any spin so far has filled.
  std::array<bool, kColumns> isFull{}, wasFull{};
  int times = 0;           // multiplier of the columns that this spin has filled
  bool winsGrand = false;  // true: each column of this board has now been full once
};
struct State {
  std::vector<Board> boards;
  int paid = 0;  // number of columns that have paid, including those of this spin
};
State StateAt(const Courses& courses, int spin);
int Spins(const Courses& courses);  // number of spins of the board that spins longest

struct Prize {
  int board = 0;
  Cell at;  // the prize's cell; {-1, -1}: the jackpot GRAND
  int symbol = 0, times = 1;
  bool operator==(const Prize&) const = default;
};
std::vector<Prize> PrizesAt(const Courses& courses, int spin);  // prizes in the columns that this spin fills
std::vector<Prize> PrizesAfter(const Courses& courses);         // prizes paid after the last spin

}  // namespace FullColumns
