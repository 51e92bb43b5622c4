#pragma once
// A hold-and-spin on one board or on two at once. A column that fills up pays and turns again; several that fill up
// together pay so many times, and from the eleventh on all pay double. The server plays it to know what it pays, the
// game to show it.

#include <array>

#include "rules/cells.h"

namespace FullColumns {

constexpr int kColumns = 5, kRows = 3, kSpins = 3, kDoubleFrom = 11, kFirstJackpot = 21, kGrand = 24;

constexpr bool Stays(int symbol) { return symbol >= 3000 || (symbol >= kFirstJackpot && symbol <= kGrand); }
bool IsFull(const std::vector<int>& column);
int LastOpen(const std::vector<int>& column);  // the row of its only open cell; -1: there are more, or none

// The course of each board: that on which it begins, and then one for each spin. They turn together.
using Courses = std::vector<std::vector<Grid>>;

struct Board {
  int left = kSpins;                               // 0: it stands still from here on
  std::array<bool, kColumns> isFull{}, wasFull{};  // by this spin; by any until now
  int times = 0;                                   // that its full columns pay
  bool winsGrand = false;                          // all its columns have now been full once
};
struct State {
  std::vector<Board> boards;
  int paid = 0;  // columns, with those of this spin
};
State StateAt(const Courses& courses, int spin);
int Spins(const Courses& courses);  // of the one that lasts longer

struct Prize {
  int board = 0;
  Cell at;  // {-1, -1}: GRAND for all columns
  int symbol = 0, times = 1;
  bool operator==(const Prize&) const = default;
};
std::vector<Prize> PrizesAt(const Courses& courses, int spin);  // of the columns that it fills
std::vector<Prize> PrizesAfter(const Courses& courses);         // of what stands there at the end

}  // namespace FullColumns
