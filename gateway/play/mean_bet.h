#pragma once
// Features at the end of a map or a meter are played with the average of the bets that have led there. So players gain
// nothing by a higher bet for the last step, and lose nothing by a lower one.

#include <cstdint>

// Returns the average bet after `more` further steps with `bet`. `mean` is the average of the `counted` steps before;
// if it is 0, as in data of older versions, returns `bet`.
inline std::int64_t MeanBet(std::int64_t mean, std::int64_t counted, std::int64_t bet, std::int64_t more = 1) {
  const std::int64_t all = counted + more;
  return mean > 0 && all > 0 ? (mean * counted + bet * more + all / 2) / all : bet;
}
