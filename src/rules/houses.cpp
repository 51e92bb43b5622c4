#include "rules/houses.h"

namespace WolfHouses {

std::vector<Cell> Mansions(const Grid& reels) {
  std::vector<Cell> found;
  for (int x = 0; x < int(reels.size()); ++x)
    for (int y = 0; y < int(reels[std::size_t(x)].size()); ++y) {
      const int symbol = reels[std::size_t(x)][std::size_t(y)];
      if (symbol == kBonus || symbol == kSuperBonus) found.push_back({x, y});
    }
  return found;
}

std::vector<Cell> Saws(const Grid& reels) {
  std::vector<Cell> saws = Mansions(reels);
  std::ranges::stable_sort(saws, std::greater(), &Cell::x);
  return saws;
}

std::vector<int> RowsOf(Cell bringer, int rows) {
  constexpr int kHalf = 3;
  return rows > kHalf ? std::vector{bringer.y, bringer.y + kHalf} : std::vector{bringer.y};
}

Grid AfterSaws(const Grid& reels, int rows) {
  Grid levels(reels.size(), std::vector<int>(std::size_t(rows)));
  for (const Cell saw : Saws(reels))
    for (const int row : RowsOf(saw, rows))
      for (auto x = std::size_t(saw.x); x < levels.size(); ++x)
        levels[x][std::size_t(row)] = Raised(levels[x][std::size_t(row)]);
  return levels;
}

// 15: one and a half bets. 1002: the second jackpot; 1032: three times that.
HousePrize PrizeOf(int code) {
  constexpr int kBet = 1000;
  if (code < kBet) return {.tenths = std::max(code, 0)};
  if (code == kBet) return {.tenths = 10};
  const int times = (code - kBet) / 10;
  return {.jackpot = code % 10 - 1, .times = std::max(times, 1)};
}

}  // namespace WolfHouses
