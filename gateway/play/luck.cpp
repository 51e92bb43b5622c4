#include "gateway/play/luck.h"

#include <algorithm>
#include <cmath>
#include <sstream>

// From so many bets ahead on he wins less, down to the least at so many. In the long run players are between the two.
constexpr double kUsual = 400, kFar = 700;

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

double Luck::Ahead() const { return std::clamp((-lost - kUsual) / (kFar - kUsual), 0.0, 1.0); }

bool Luck::IsDue(std::size_t wait, std::uint64_t chance) const {
  const auto& [bets, least, most, sure] = kWaits[wait];
  return int(chance % std::uint64_t(sure)) < waited[wait] - int(std::lerp(double(least), double(most), Ahead()));
}

// A new one begins with that of its neighbour. Most players are some bets ahead, and stay so; who is farther ahead
// keeps his coins with a higher bet, not his bets.
Luck& Lucks::With(std::int64_t bet) {
  const auto [his, isNew] = byBet_.try_emplace(bet);
  if (isNew && byBet_.size() > 1) {
    const auto& [other, luck] = *(std::next(his) == byBet_.end() ? std::prev(his) : std::next(his));
    his->second = luck;
    if (const double coins = luck.lost * double(other) / double(bet); coins > luck.lost)
      his->second.lost = std::min(coins, std::max(luck.lost, -kFar));
  }
  return his->second;
}

std::string Lucks::Kept() const {
  std::ostringstream kept;
  for (const auto& [bet, luck] : byBet_) {
    kept << luck.lost << ' ' << luck.holds;
    for (const int spins : luck.waited) kept << ' ' << spins;
    kept << ' ' << bet << '\n';
  }
  return kept.str();
}

Lucks Lucks::From(const std::string& kept, std::int64_t usualBet) {
  Lucks lucks;
  std::istringstream rows(kept);
  for (std::string row; std::getline(rows, row);) {
    Luck luck;
    std::int64_t bet = 0;
    std::istringstream columns(row);
    columns >> luck.lost >> luck.holds;
    for (int& spins : luck.waited) columns >> spins;
    if (!(columns >> bet)) luck.lost /= double(bet = usualBet);  // older versions kept a single luck, in coins
    lucks.byBet_[bet] = luck;
  }
  return lucks;
}
