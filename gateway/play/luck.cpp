#include "gateway/play/luck.h"

#include <algorithm>
#include <cmath>
#include <sstream>

void Luck::Stake(std::int64_t bet, int keeps) {
  constexpr std::int64_t kMostAhead = 1000, kMostLost = 100;  // more is forgotten, as what he lost with higher bets
  lost = std::clamp(lost + bet / 100 * (100 - keeps), -kMostAhead * bet, kMostLost * bet);
  Win(0, bet);
}

void Luck::Win(std::int64_t coins, std::int64_t bet) {
  constexpr std::int64_t kEbb = 50;
  lost -= coins;
  holds = lost >= kEbb * bet || (holds && lost > 0);
}

double Luck::Ahead(std::int64_t bet, double far) const {
  return std::clamp(-double(lost) / double(bet) / far, 0.0, 1.0);
}

// After so many spins it may come, more often with each one that follows, and `sure` ones later it does. Who is far
// ahead waits for `most`.
struct Luck::Patience {
  int least, most, sure;
};
bool Luck::IsDue(int spins, const Patience& patience, std::int64_t bet, std::uint64_t chance) const {
  constexpr double kFar = 400;
  const auto [least, most, sure] = patience;
  return int(chance % std::uint64_t(sure)) < spins - int(std::lerp(double(least), double(most), Ahead(bet, kFar)));
}
bool Luck::WantsFeature(std::int64_t bet, std::uint64_t chance) const {
  return IsDue(plainSpins, {.least = 12, .most = 120, .sure = 80}, bet, chance);
}
bool Luck::WantsGoodWin(std::int64_t bet, std::uint64_t chance) const {
  return IsDue(smallSpins, {.least = 6, .most = 36, .sure = 50}, bet, chance);
}
bool Luck::WantsStake(std::int64_t bet, std::uint64_t chance) const {
  return IsDue(poorSpins, {.least = 5, .most = 10, .sure = 5}, bet, chance);
}
bool Luck::WantsAny(std::int64_t bet, std::uint64_t chance) const {
  return IsDue(emptySpins, {.least = 2, .most = 4, .sure = 3}, bet, chance);
}

std::string Luck::Kept() const {
  std::ostringstream kept;
  kept << lost << ' ' << holds << ' ' << poorSpins << ' ' << plainSpins << ' ' << smallSpins << ' ' << emptySpins;
  return kept.str();
}

Luck Luck::From(const std::string& kept) {
  Luck luck;
  std::istringstream(kept) >> luck.lost >> luck.holds >> luck.poorSpins >> luck.plainSpins >> luck.smallSpins >>
      luck.emptySpins;
  return luck;
}
