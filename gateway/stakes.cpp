#include "gateway/stakes.h"

#include <algorithm>

namespace Stakes {

// All are three times the lowest, or some times that: a gift that is worth so many beginners' spins is a round sum.
std::int64_t Bet(std::size_t place) {
  constexpr std::int64_t kLowest[] = {10'000, 30'000, 60'000, 90'000, 150'000, 210'000, 300'000, 450'000, 600'000},
                         kTimes = 10;
  constexpr std::size_t kAgain = 6;
  return place < std::size(kLowest) ? kLowest[place] : kTimes * Bet(place - kAgain);
}

// So that the highest lasts for some 50 spins of what a player has by then. No tenth levels, which announce something
// else.
constexpr std::int64_t kFrom[] = {1,     1,     1,     9,     13,    17,    22,    28,    35,    44,
                                  69,    88,    105,   129,   155,   193,   235,   281,   335,   401,
                                  475,   605,   745,   891,   1'055, 1'265, 1'505, 1'905, 2'355, 2'805,
                                  3'335, 3'995, 4'755, 6'005, 7'455, 8'905, 10'555};
std::size_t OpenAt(std::int64_t level) {
  return std::size_t(std::ranges::upper_bound(kFrom, level) - std::begin(kFrom));
}
std::vector<std::int64_t> Lowest(std::size_t count) {
  std::vector<std::int64_t> bets(count);
  for (std::size_t place = 0; place < count; ++place) bets[place] = Bet(place);
  return bets;
}
std::vector<std::int64_t> All() { return Lowest(std::size(kFrom)); }

// One below the highest at first. The more of them there are, the more lie above it.
std::int64_t UsualAt(std::int64_t level) {
  const std::size_t open = OpenAt(level), above = open * 2 / 5;
  return Bet(open - 1 - above);
}

}  // namespace Stakes
