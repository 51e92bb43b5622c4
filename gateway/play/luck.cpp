#include "gateway/play/luck.h"

#include <algorithm>
#include <cmath>
#include <sstream>

// From kUsual bets of profit on, a player wins less. From kFar bets on, the player wins least.
constexpr double kUsual = 400, kFar = 700;
// During the first kOwn spins with a new bet, the losses at the previous bet still count.
constexpr int kOwn = 200;

void Luck::Stake(int keeps) {
  // Limits of `lost`, in bets. Without them, the player would win less for a very long time after a huge win.
  constexpr double kMostAhead = 1000, kMostLost = 100;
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

// Returns the player's loss, counted in bets, after the bet has changed. Only huge wins change: they count less after a
// higher bet.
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

// Counts the win of a feature. Its bet may be an average that was never played, so the nearest played bet counts.
void Lucks::Win(std::int64_t coins, std::int64_t bet) {
  const auto nearest = std::ranges::min_element(
      byBet_, {}, [&](const auto& row) { return std::abs(std::log(double(row.first) / double(bet))); });
  if (nearest != byBet_.end()) nearest->second.Win(double(coins) / double(nearest->first));
}

// Returns the player's luck as text, with a row for each bet. The last played bet comes last.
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
    // Older versions didn't save the number of spins. In this case, assumes kOwn spins.
    Luck luck{.spins = kOwn};
    std::int64_t bet = 0;
    std::istringstream columns(row);
    columns >> luck.lost >> luck.holds;
    for (int& spins : luck.waited) columns >> spins;
    // the oldest versions saved one loss for all bets, in coins
    if (!(columns >> bet)) luck.lost /= double(bet = usualBet);
    columns >> luck.spins;
    lucks.byBet_[lucks.last_ = bet] = luck;
  }
  return lucks;
}
