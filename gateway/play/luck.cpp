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

double Luck::Ahead(std::int64_t bet) const {
  constexpr double kFar = 150;
  return std::clamp(-double(lost) / double(bet) / kFar, 0.0, 1.0);
}

bool Luck::WantsFeature(std::int64_t bet, std::uint64_t chance) const {
  constexpr int kSpins = 60, kMoreAhead = 80, kSure = 25;
  const int beyond = plainSpins - kSpins - int(kMoreAhead * Ahead(bet));
  return int(chance % kSure) < beyond;
}

bool Luck::WantsWin(std::int64_t bet) const {
  constexpr int kSpins = 7, kMoreAhead = 5;
  return poorSpins >= kSpins + int(kMoreAhead * Ahead(bet));
}

std::string Luck::Kept() const {
  std::ostringstream kept;
  kept << lost << ' ' << holds << ' ' << poorSpins << ' ' << plainSpins;
  return kept.str();
}

Luck Luck::From(const std::string& kept) {
  Luck luck;
  std::istringstream(kept) >> luck.lost >> luck.holds >> luck.poorSpins >> luck.plainSpins;
  return luck;
}
