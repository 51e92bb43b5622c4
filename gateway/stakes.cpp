#include "gateway/stakes.h"

#include <algorithm>

namespace Stakes {

std::int64_t Bet(std::size_t place) {
  constexpr std::int64_t kLowest[] = {10'000, 30'000, 60'000, 150'000, 300'000}, kTimes = 10;
  constexpr std::size_t kAgain = 3;
  return place < std::size(kLowest) ? kLowest[place] : kTimes * Bet(place - kAgain);
}

// So that the highest lasts for some 50 spins of what a player has by then. No tenth levels, which announce something
// else.
std::size_t OpenAt(std::int64_t level) {
  constexpr std::int64_t kFrom[] = {1,   1,   1,   9,   21,    35,    75,    105,  155,
                                    235, 335, 475, 745, 1'055, 1'505, 2'355, 3'335, 4'755, 7'455, 10'555};
  return std::size_t(std::ranges::upper_bound(kFrom, level) - std::begin(kFrom));
}

// One below the highest at first. The more of them there are, the more lie above it.
std::int64_t UsualAt(std::int64_t level) {
  constexpr std::size_t kFirstOpen = 3, kForOneMore = 3;
  const std::size_t open = OpenAt(level);
  return Bet(open - 2 - (open - kFirstOpen) / kForOneMore);
}

}  // namespace Stakes
