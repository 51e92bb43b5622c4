#pragma once
// A bingo card of five columns with five numbers each; 0: marked. Below each column, a reel stops at one of the
// column's numbers or at a wild.

#include <array>
#include <cstdint>

#include "rules/cells.h"

namespace Bingo {

inline constexpr int kSize = 5, kNumbers = 15;  // a column's range of numbers: 0 to 14, 15 to 29 ...
inline constexpr int kWild = 101;               // marks a cell of its own column
inline constexpr int kGoldWild = 102;           // marks any cell; used wilds are negative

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
// True if the grid has a card's size, which data from outside may not have.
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

// The reel with the next wild to place: first each kWild, then each kGoldWild, if there is a free cell for it. -1:
// none.
inline int NextWild(const Grid& card, const std::vector<int>& reels) {
  for (int x = 0; x < int(reels.size()) && x < kSize; ++x)
    if (reels[std::size_t(x)] == kWild && HasRoom(card, x)) return x;
  for (int x = 0; x < int(reels.size()) && x < kSize; ++x)
    if (reels[std::size_t(x)] == kGoldWild && !IsFull(card)) return x;
  return -1;
}

// --- Prizes: shares of the card's pool, by the number of lines won. The last one is for a full card. ---

// The index of the prize for this number of lines; -1: no prize yet.
inline int PrizeFor(int lines, int prizes) {
  return lines == int(kLines.size()) ? prizes - 1 : lines < prizes ? lines - 1 : -1;
}
// The coins of a prize. `share`: in ten-thousandths of the pool; `more`: percent added for paid spins.
inline std::int64_t Coins(std::int64_t pool, int share, int more) {
  constexpr std::int64_t kUnit = 1'000'000;
  const std::int64_t parts = std::int64_t(100 + more) * share;
  return pool / kUnit * parts + pool % kUnit * parts / kUnit;  // avoids an overflow with large pools
}

}  // namespace Bingo
