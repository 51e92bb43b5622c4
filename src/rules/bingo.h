#pragma once
// A bingo card: five columns of five numbers, a 0 where one is marked. Beneath it turns a reel for each column, which
// stops on one of the column's numbers or on a wild.

#include <array>
#include <cstdint>

#include "rules/cells.h"

namespace Bingo {

inline constexpr int kSize = 5, kNumbers = 15;  // so many numbers belong to a column: 0 to 14, 15 to 29 ...
inline constexpr int kWild = 101;               // marks a cell of its own column
inline constexpr int kGoldWild = 102;           // marks any cell. Once they are used, both are negative

// --- Lines ---

using Line = std::array<Cell, kSize>;
inline constexpr auto kLines = [] {  // columns, rows, then both diagonals
  std::array<Line, 2 * kSize + 2> lines{};
  for (int i = 0; i < kSize; ++i) {
    for (int k = 0; k < kSize; ++k) {
      lines[std::size_t(i)][std::size_t(k)] = {i, k};
      lines[std::size_t(kSize + i)][std::size_t(k)] = {k, i};
    }
    lines[2 * kSize][std::size_t(i)] = {i, i};
    lines[2 * kSize + 1][std::size_t(i)] = {i, kSize - 1 - i};
  }
  return lines;
}();

inline int& At(Grid& card, Cell cell) { return card[std::size_t(cell.x)][std::size_t(cell.y)]; }
inline int At(const Grid& card, Cell cell) { return card[std::size_t(cell.x)][std::size_t(cell.y)]; }
// What comes from outside may be no card at all.
inline bool IsCard(const Grid& card) {
  if (card.size() != kSize) return false;
  for (const auto& column : card)
    if (column.size() != kSize) return false;
  return true;
}

inline int Missing(const Grid& card, const Line& line) {
  int missing = 0;
  for (const Cell cell : line) missing += At(card, cell) != 0;
  return missing;
}
inline int Won(const Grid& card) {
  int won = 0;
  for (const Line& line : kLines) won += Missing(card, line) == 0;
  return won;
}
inline bool HasRoom(const Grid& card, int column) { return Missing(card, kLines[std::size_t(column)]) > 0; }
inline bool IsFull(const Grid& card) { return Won(card) == int(kLines.size()); }

// The wild that is to be placed next: a column's own ones come first, and one without room is none. -1: there is none.
inline int NextWild(const Grid& card, const std::vector<int>& reels) {
  for (int x = 0; x < int(reels.size()) && x < kSize; ++x)
    if (reels[std::size_t(x)] == kWild && HasRoom(card, x)) return x;
  for (int x = 0; x < int(reels.size()) && x < kSize; ++x)
    if (reels[std::size_t(x)] == kGoldWild && !IsFull(card)) return x;
  return -1;
}

// --- Prizes: a part of the card's pool, by the lines that were won. The last one is for the full card. ---

// Which of so many prizes; -1: none yet.
inline int PrizeFor(int lines, int prizes) {
  return lines == int(kLines.size()) ? prizes - 1 : lines < prizes ? lines - 1 : -1;
}
// The share is in ten-thousandths; what was paid for spins adds some percent.
inline std::int64_t Coins(std::int64_t pool, int share, int more) {
  constexpr std::int64_t kUnit = 1'000'000;
  const std::int64_t parts = std::int64_t(100 + more) * share;
  return pool / kUnit * parts + pool % kUnit * parts / kUnit;  // large pools have no room for more
}

}  // namespace Bingo
