#pragma once
// What a way or a meter leads to is played at the mean of the bets that have led there. So it pays nobody to raise his
// bet for the last step, and nobody loses by lowering it.

#include <cstdint>

// Of so many that were counted at `mean` and one more. Older versions of some machines kept no mean.
inline std::int64_t MeanBet(std::int64_t mean, std::int64_t counted, std::int64_t bet, std::int64_t more = 1) {
  const std::int64_t all = counted + more;
  return mean > 0 && all > 0 ? (mean * counted + bet * more + all / 2) / all : bet;
}
