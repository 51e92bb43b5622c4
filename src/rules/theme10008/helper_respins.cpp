#include "rules/theme10008/helper_respins.h"

#include <algorithm>

namespace HelperRespins {

bool Has(const Grid& board, int symbol) {
  return std::ranges::any_of(board, [&](const auto& column) { return std::ranges::count(column, symbol) != 0; });
}

int TimesOn(const Grid& board) {
  int times = 1;
  for (const std::vector<int>& column : board)
    for (const int symbol : column) times *= std::max(TimesOf(symbol), 1);
  return times;
}

int Tenths(const Grid& board) {
  int tenths = 0;
  for (const std::vector<int>& column : board)
    for (const int symbol : column)
      if (IsCoin(symbol)) tenths += symbol - kNothing;
  return tenths;
}

Grid Settled(const Grid& board, int picked) {
  const int times = TimesOn(board);
  Grid settled = board;
  for (std::vector<int>& column : settled)
    for (int& symbol : column)
      if (Leaves(symbol))
        symbol = 0;
      else if (symbol == kPick)
        symbol = picked;
      else if (IsCoin(symbol))
        symbol = kNothing + (symbol - kNothing) * times;
  return settled;
}

int PaidByPower(std::span<const Grid> boards, int shown) {
  int paid = 0;
  for (int i = 0; i <= std::min(shown, int(boards.size()) - 1); ++i)
    if (Has(boards[std::size_t(i)], kPower)) paid += Tenths(boards[std::size_t(i)]);
  return paid;
}

Spins SpinsAt(std::span<const Grid> boards, int shown) {
  Spins spins;
  for (int i = 1; i <= std::min(shown, int(boards.size()) - 1); ++i) {
    const Grid &before = boards[std::size_t(i) - 1], &now = boards[std::size_t(i)];
    --spins.left;
    for (std::size_t x = 0; x < std::min(before.size(), now.size()); ++x)
      for (std::size_t y = 0; y < std::min(before[x].size(), now[x].size()); ++y)
        if ((before[x][y] == 0 || Leaves(before[x][y])) && now[x][y] != 0) ++spins.left, ++spins.total;
  }
  return spins;
}

}  // namespace HelperRespins
