#include "gateway/play/luck.h"

#include <algorithm>
#include <cmath>
#include <sstream>

// Limits for the lead of a player who has won more than lost, in bets. Up to kUsual, the lead changes nothing. Above
// kUsual, the player wins less and less, and above kFar least. In the long run, most players are between the two.
constexpr double kUsual = 400, kFar = 700;
// number of spins after which a bet has its own luck; until then, it shares the luck of the previous bet
constexpr int kOwn = 200;

void Luck::Stake(int keeps) {
  constexpr double kMostAhead = 1000, kMostLost = 100;  // `lost` stays between -kMostAhead and kMostLost
  lost = std::clamp(lost + 1 - keeps / 100.0, -kMostAhead, kMostLost);
  ++spins;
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

// Converts `lost` for a new bet. It mostly stays the same number of bets. But if the player has won more than kFar bets
// and raises the bet, the lead stays the same number of coins. So it shrinks in bets, to kFar at least.
static double LostWith(std::int64_t bet, double lost, std::int64_t before) {
  const double coins = lost * double(before) / double(bet);
  return coins > lost ? std::min(coins, std::max(lost, -kFar)) : lost;
}

Luck& Lucks::With(std::int64_t bet) {
  const auto before = byBet_.find(std::exchange(last_, bet));
  if (before == byBet_.end()) return byBet_[bet];
  if (before->first == bet) return before->second;
  const auto [entry, isNew] = byBet_.try_emplace(bet, before->second);
  Luck& luck = entry->second;
  if (isNew) luck.spins = 0;
  luck.lost =
      std::lerp(LostWith(bet, before->second.lost, before->first), luck.lost, std::min(1.0, double(luck.spins) / kOwn));
  return luck;
}

// Counts a feature's win for one of the played bets: the one that is nearest to the feature's bet. Most spins that have
// led to the feature had this bet.
void Lucks::Win(std::int64_t coins, std::int64_t bet) {
  const auto nearest = std::ranges::min_element(
      byBet_, {}, [&](const auto& row) { return std::abs(std::log(double(row.first) / double(bet))); });
  if (nearest != byBet_.end()) nearest->second.Win(double(coins) / double(nearest->first));
}

// Luck as text, one row for each bet. The bet that was played last comes last.
std::string Lucks::Kept() const {
  std::ostringstream kept;
  const auto write = [&](const auto& row) {
    const auto& [bet, luck] = row;
    kept << luck.lost << ' ' << luck.holds;
    for (const int spins : luck.waited) kept << ' ' << spins;
    kept << ' ' << bet << ' ' << luck.spins << '\n';
  };
  for (const auto& row : byBet_)
    if (row.first != last_) write(row);
  if (const auto last = byBet_.find(last_); last != byBet_.end()) write(*last);
  return kept.str();
}

Lucks Lucks::From(const std::string& kept, std::int64_t usualBet) {
  Lucks lucks;
  std::istringstream rows(kept);
  for (std::string row; std::getline(rows, row);) {
    Luck luck{.spins = kOwn};  // older versions didn't save the number of spins
    std::int64_t bet = 0;
    std::istringstream columns(row);
    columns >> luck.lost >> luck.holds;
    for (int& spins : luck.waited) columns >> spins;
    if (!(columns >> bet)) luck.lost /= double(bet = usualBet);  // the oldest versions saved a single luck, in coins
    columns >> luck.spins;
    lucks.byBet_[lucks.last_ = bet] = luck;
  }
  return lucks;
}
