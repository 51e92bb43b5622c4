#include "gateway/play/luck.h"

#include <algorithm>
#include <cmath>
#include <sstream>

void Luck::Stake(int keeps) {
  constexpr double kMostAhead = 1000, kMostLost = 100;  // more is forgotten
  lost = std::clamp(lost + 1 - keeps / 100.0, -kMostAhead, kMostLost);
  Win(0);
}

void Luck::Win(double bets) {
  constexpr double kEbb = 50;
  lost -= bets;
  holds = lost >= kEbb || (holds && lost > 0);
}

double Luck::Ahead(double far) const { return std::clamp(-lost / far, 0.0, 1.0); }

// After so many spins it may come, more often with each one that follows, and `sure` ones later it does. Who is far
// ahead waits for `most`.
struct Luck::Patience {
  int least, most, sure;
};
bool Luck::IsDue(int spins, const Patience& patience, std::uint64_t chance) const {
  constexpr double kFar = 400;
  const auto [least, most, sure] = patience;
  return int(chance % std::uint64_t(sure)) < spins - int(std::lerp(double(least), double(most), Ahead(kFar)));
}
bool Luck::WantsFeature(std::uint64_t chance) const {
  return IsDue(plainSpins, {.least = 12, .most = 120, .sure = 80}, chance);
}
bool Luck::WantsGoodWin(std::uint64_t chance) const {
  return IsDue(smallSpins, {.least = 6, .most = 36, .sure = 50}, chance);
}
bool Luck::WantsStake(std::uint64_t chance) const {
  return IsDue(poorSpins, {.least = 5, .most = 10, .sure = 5}, chance);
}
bool Luck::WantsAny(std::uint64_t chance) const {
  return IsDue(emptySpins, {.least = 2, .most = 4, .sure = 3}, chance);
}

// A new one begins with that of its neighbour: as many bets ahead, or fewer when it is higher.
Luck& Lucks::With(std::int64_t bet) {
  const auto [his, isNew] = byBet_.try_emplace(bet);
  if (isNew && byBet_.size() > 1) {
    const auto& [other, luck] = *(std::next(his) == byBet_.end() ? std::prev(his) : std::next(his));
    his->second = luck;
    his->second.lost *= std::min(double(other) / double(bet), 1.0);
  }
  return his->second;
}

std::string Lucks::Kept() const {
  std::ostringstream kept;
  for (const auto& [bet, luck] : byBet_)
    kept << luck.lost << ' ' << luck.holds << ' ' << luck.poorSpins << ' ' << luck.plainSpins << ' ' << luck.smallSpins
         << ' ' << luck.emptySpins << ' ' << bet << '\n';
  return kept.str();
}

Lucks Lucks::From(const std::string& kept) {
  Lucks lucks;
  std::istringstream rows(kept);
  for (std::string row; std::getline(rows, row);) {
    Luck luck;
    std::int64_t bet = 1;  // older versions kept a single luck, in coins
    std::istringstream(row) >> luck.lost >> luck.holds >> luck.poorSpins >> luck.plainSpins >> luck.smallSpins >>
        luck.emptySpins >> bet;
    lucks.byBet_[bet] = luck;
  }
  return lucks;
}
