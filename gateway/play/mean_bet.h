#pragma once
// Features at the end of a map or a meter are played with an average bet. Otherwise, players could win more by raising
// only the last bet.

#include <cstdint>

// Adds bets to an average, and returns the new average:
//  - `mean`: the old average; 0 if unknown
//  - `counted`: number of bets in the old average
//  - `bet`, `more`: the new bet, and how often it is added
inline std::int64_t MeanBet(std::int64_t mean, std::int64_t counted, std::int64_t bet, std::int64_t more = 1) {
  const std::int64_t all = counted + more;
  return mean > 0 && all > 0 ? (mean * counted + bet * more + all / 2) / all : bet;
}
