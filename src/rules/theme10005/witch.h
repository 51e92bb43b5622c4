#pragma once
// Rules that the witch's machine and its server share.

#include <algorithm>
#include <array>

#include "rules/cells.h"

namespace Witch {

constexpr int kScatter = 20, kWild = 1001, kFirstOrb = 2001, kLastOrb = 2008;
constexpr int kReels = 5, kRows = 4, kSymbolsForFeature = 3;
constexpr std::array kTenths = {1, 3, 5, 10, 20, 30, 50, 100};  // worth of each coin (orb), in tenths of the bet
constexpr bool IsOrb(int symbol) { return symbol >= kFirstOrb && symbol <= kLastOrb; }

inline int OrbsIn(const std::vector<int>& column) { return int(std::ranges::count_if(column, IsOrb)); }

// Each column has its own three respins. Each new coin (orb) in the column brings back all three.
struct Column {
  static constexpr int kSpins = 3;
  int left = 0;
  bool isFull = false;
  bool Turns() const { return left > 0 && !isFull; }
};
inline std::array<Column, kReels> ColumnsAt(const std::vector<Grid>& boards, std::size_t shown) {
  std::array<Column, kReels> columns;
  const bool isEmpty = std::ranges::all_of(boards.front(), [](const auto& column) { return OrbsIn(column) == 0; });
  for (std::size_t x = 0; x < columns.size(); ++x) {
    Column& column = columns[x];
    column.left = isEmpty || OrbsIn(boards.front()[x]) > 0 ? Column::kSpins : 0;
    for (std::size_t i = 1; i <= shown && i < boards.size() && column.Turns(); ++i) {
      const int now = OrbsIn(boards[i][x]);
      column.left = now > OrbsIn(boards[i - 1][x]) ? Column::kSpins : column.left - 1;
      column.isFull = now == kRows;
    }
  }
  return columns;
}

// --- The map ---
constexpr int kSteps = 50, kCards = 6;
constexpr std::array kBuildings = {3, 7, 13, 17, 21, 25, 28, 32, 37, 43, 50};
constexpr bool IsBuilding(int step) { return std::ranges::count(kBuildings, step) != 0; }
enum CardKind { Multiplier = 1, Coins };

}  // namespace Witch
