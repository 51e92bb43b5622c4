#include "rules/theme10015/cannons.h"

#include <algorithm>

namespace Cannons {

Coin CoinOf(int symbol) {
  constexpr int kThousand = 1000, kJackpots = 3000, kFirstJackpots = 3;
  const int group = symbol / kThousand, worth = symbol % kThousand;
  if (symbol > kJackpots && symbol <= kJackpots + kFirstJackpots) return {.kind = Coin::Plain, .jackpot = worth - 1};
  if (group == 2 && worth > 0) return {.kind = Coin::Plain, .tenths = worth};
  if (group == 4 && worth > 0)
    return worth < kFirstJackpots ? Coin{.kind = Coin::Red, .jackpot = worth - 1}
                                  : Coin{.kind = Coin::Red, .tenths = worth};
  if (group == 5) return {.kind = Coin::Green, .tenths = worth};
  if (group == 6) return {.kind = Coin::Blue, .tenths = worth};
  return {};
}

// Adds to a coin's worth, which is in the last three digits of its number: 4020 becomes 4030.
int Raised(int symbol, int tenths) {
  constexpr int kThousand = 1000;
  if (CoinOf(symbol).kind == Coin::None || CoinOf(symbol).jackpot >= 0) return symbol;
  return symbol / kThousand * kThousand + std::min(symbol % kThousand + tenths, kThousand - 1);
}

Grid BoardOf(const Grid& all, int board) {
  const auto first = all.begin() + std::min<std::ptrdiff_t>(board * kColumns, std::ssize(all));
  return {first, first + std::min<std::ptrdiff_t>(kColumns, all.end() - first)};
}

static bool IsFull(const Grid& all, int board) {
  return std::ranges::all_of(BoardOf(all, board),
                             [](const std::vector<int>& column) { return std::ranges::all_of(column, Stays); });
}

std::vector<Cell> Landed(std::span<const Grid> course, int shown) {
  std::vector<Cell> landed;
  if (shown < 1 || shown >= int(course.size())) return landed;
  const Grid &before = course[std::size_t(shown - 1)], &now = course[std::size_t(shown)];
  for (std::size_t x = 0; x < now.size(); ++x)
    for (std::size_t y = 0; y < now[x].size(); ++y)
      if (!Stays(before[x][y]) && now[x][y] != 0) landed.push_back({int(x), int(y)});
  return landed;
}

Grid Acted(std::span<const Grid> course, int shown, std::span<const Shot> shots) {
  const Grid& now = course[std::size_t(shown)];
  Grid acted = now;
  const auto raise = [&](Cell at, int tenths) {
    int& symbol = acted.at(std::size_t(at.x)).at(std::size_t(at.y));
    symbol = Raised(symbol, tenths);
  };
  for (const Shot& shot : shots)
    if (shot.shown == shown) raise(shot.at, shot.tenths);
  for (const Cell by : Landed(course, shown)) {
    const Coin green = CoinOf(now[std::size_t(by.x)][std::size_t(by.y)]);
    if (green.kind != Coin::Green) continue;
    const int first = by.x / kColumns * kColumns;
    for (int x = first; x < first + kColumns; ++x)
      for (int y = 0; y < kRows; ++y)
        if (CoinOf(now[std::size_t(x)][std::size_t(y)]).kind == Coin::Plain) raise({x, y}, green.tenths);
  }
  return acted;
}

States StatesAt(std::span<const Grid> course, int shown, std::span<const int> open, std::span<const Shot> shots) {
  States states;
  for (int board = 0; board < kBoards; ++board) {
    State& state = states[std::size_t(board)];
    state.left = std::ranges::count(open, board) != 0 ? kSpins : 0;
    state.isFull = IsFull(course.front(), board);
    for (int i = 1; i <= std::min(shown, int(course.size()) - 1); ++i) {
      const Grid& now = course[std::size_t(i)];
      const bool turns = state.Turns();
      state.hasTurned = state.hasTurned || turns;
      if (state.left > 0) --state.left;
      state.isFull = IsFull(now, board);
      const bool isHit = std::ranges::any_of(
          shots, [&](const Shot& shot) { return shot.shown == i && shot.at.x / kColumns == board; });
      const bool isNew =
          turns && std::ranges::any_of(Landed(course, i), [&](Cell at) { return at.x / kColumns == board; });
      if (isNew || (isHit && state.left == 0 && !state.isFull)) state.left = kSpins;
    }
  }
  return states;
}

int GrowthsOf(std::span<const Grid> course, int shown, Cell at, std::span<const int> open,
              std::span<const Shot> shots) {
  int growths = 0;
  for (int i = 1; i <= std::min(shown, int(course.size()) - 1); ++i) {
    const int symbol = course[std::size_t(i)][std::size_t(at.x)][std::size_t(at.y)];
    if (CoinOf(symbol).kind != Coin::Blue) continue;
    growths += StatesAt(course, i - 1, open, shots)[std::size_t(at.x / kColumns)].Turns();
  }
  return growths;
}

}  // namespace Cannons
