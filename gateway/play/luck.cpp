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

// So many spins more than he is to wait for something: `most` when he is far ahead.
int Luck::Beyond(int spins, int least, int most, std::int64_t bet) const {
  constexpr double kFar = 400;
  return spins - int(std::lerp(double(least), double(most), Ahead(bet, kFar)));
}
bool Luck::WantsFeature(std::int64_t bet, std::uint64_t chance) const {
  constexpr int kLeast = 60, kMost = 180, kSure = 25;
  return int(chance % kSure) < Beyond(plainSpins, kLeast, kMost, bet);
}
bool Luck::WantsGoodWin(std::int64_t bet, std::uint64_t chance) const {
  constexpr int kLeast = 12, kMost = 52, kSure = 10;
  return int(chance % kSure) < Beyond(smallSpins, kLeast, kMost, bet);
}
bool Luck::WantsStake(std::int64_t bet) const {
  constexpr int kLeast = 7, kMost = 14;
  return Beyond(poorSpins, kLeast, kMost, bet) >= 0;
}
bool Luck::WantsAny(std::int64_t bet) const {
  constexpr int kLeast = 4, kMost = 7;
  return Beyond(emptySpins, kLeast, kMost, bet) >= 0;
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
