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

// Converts the server's number for a prize:
// - 15: one and a half bets
// - 1002: the second jackpot
// - 1032: three times the second jackpot
HousePrize PrizeOf(int code) {
  constexpr int kBet = 1000;
  if (code < kBet) return {.tenths = std::max(code, 0)};
  if (code == kBet) return {.tenths = 10};
  const int times = (code - kBet) / 10;
  return {.jackpot = code % 10 - 1, .times = std::max(times, 1)};
}

}  // namespace WolfHouses

namespace Mansion {

HousePrize PrizeOf(int reward) {
  constexpr int kFirstJackpot = 21, kJackpots = 4, kBet = 10;
  if (IsCoins(reward)) return {.tenths = reward == kCoins ? kBet : reward - kCoins};
  const int jackpot = reward - kFirstJackpot;
  return {.jackpot = jackpot >= 0 && jackpot < kJackpots ? jackpot : -1};
}

std::vector<int> RowFrom(int first) {
  std::vector<int> row;
  for (int place = first; place < (first == kMajorRow ? kGrandRow : kRooms); ++place) row.push_back(place);
  return row;
}

std::vector<int> LightRun(int last, int steps, const std::function<double()>& chance) {
  constexpr int kLowPlaces = 13, kHighPlaces[] = {18, 24};
  std::vector<int> run;
  for (int place = 1; place <= kLowPlaces; ++place) run.push_back(place);
  run.insert(run.end(), std::begin(kHighPlaces), std::end(kHighPlaces));
  const auto lower = [&] { return 1 + int(chance() * kLowPlaces); };
  const auto higher = [&] { return kHighPlaces[chance() < 0.5 ? 0 : 1]; };
  // `sweep` mostly draws one of the rooms 1 to 13. `tease`, for the last steps, draws a jackpot more often.
  const auto sweep = [&] {
    const int place = chance() < 0.9 ? lower() : higher();
    return chance() < 0.2 ? last : place;
  };
  const auto tease = [&] {
    if (chance() >= 0.4) return lower();
    return chance() < 0.4 ? higher() : last;
  };
  const int sweeps = steps * 6 / 10;
  for (int i = 0, before = -1; i < steps; ++i) {
    constexpr int kTries = 20;
    int place = before;
    for (int tries = 0; tries < kTries && place == before; ++tries) place = i < sweeps ? sweep() : tease();
    if (place == before) place = (before + (i < sweeps ? 7 : 12)) % kRooms + 1;
    run.push_back(before = place);
  }
  return run;
}

}  // namespace Mansion
