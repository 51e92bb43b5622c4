#pragma once
// Rules of a bingo game. Below each column of the card is a reel. Marked cells of the card have the number 0.

#include <array>
#include <cstdint>

#include "rules/cells.h"

namespace Bingo {

inline constexpr int kSize = 5, kNumbers = 15;  // each column has its own range of 15 numbers: 0 to 14, 15 to 29 ...
inline constexpr int kWild = 101;  // a wild on a reel, which marks a cell in the card's column above that reel
// A wild that marks any cell of the card. A used wild has a negative number, such as -102.
inline constexpr int kGoldWild = 102;

// --- Lines ---

using Line = std::array<Cell, kSize>;
inline constexpr auto kLines = [] {  // all lines of the card: columns, then rows, then both diagonals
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
// True if the grid has the size of a card. Data from the server may have another size.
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

// Returns the index of the reel whose wild is used next, or -1 if there is none. A wild without a free cell is skipped.
inline int NextWild(const Grid& card, const std::vector<int>& reels) {
  for (int x = 0; x < int(reels.size()) && x < kSize; ++x)
    if (reels[std::size_t(x)] == kWild && HasRoom(card, x)) return x;
  for (int x = 0; x < int(reels.size()) && x < kSize; ++x)
    if (reels[std::size_t(x)] == kGoldWild && !IsFull(card)) return x;
  return -1;
}

// --- Prizes ---
// Each prize is a share of a pool of coins. The share depends on the number of lines won.

// Returns the index of the prize for this number of lines, or -1 for no prize. The last prize is for a full card.
inline int PrizeFor(int lines, int prizes) {
  return lines == int(kLines.size()) ? prizes - 1 : lines < prizes ? lines - 1 : -1;
}
// The coins of a prize.
// - `share`: the prize's part of the pool, in ten-thousandths
// - `more`: bonus for paid spins, in percent
inline std::int64_t Coins(std::int64_t pool, int share, int more) {
  constexpr std::int64_t kUnit = 1'000'000;
  const std::int64_t parts = std::int64_t(100 + more) * share;
  // Divides before multiplying, so that a large pool doesn't overflow.
  return pool / kUnit * parts + pool % kUnit * parts / kUnit;
}

}  // namespace Bingo
