#pragma once
// Features at the end of a map or a meter are played at the average of the bets that have led there. So players gain
// nothing if they raise the bet for the last step, and lose nothing if they lower it.

#include <cstdint>

// The average after `more` steps with `bet`, where `mean` is that of the `counted` steps before. Returns `bet` if there
// is no `mean`, as in data of older versions.
inline std::int64_t MeanBet(std::int64_t mean, std::int64_t counted, std::int64_t bet, std::int64_t more = 1) {
  const std::int64_t all = counted + more;
  return mean > 0 && all > 0 ? (mean * counted + bet * more + all / 2) / all : bet;
}
