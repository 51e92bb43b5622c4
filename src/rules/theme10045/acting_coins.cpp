#include "rules/theme10045/acting_coins.h"

#include <algorithm>

namespace {

constexpr int kKinds = 10000, kJackpotKinds = 100, kMaxTimes = 8, kTigers = 40000;

}  // namespace

std::vector<int> KoiDraws(int symbol, int last) {
  constexpr int kPrizes[] = {211,   20025, 20030, 20035, 20040, 221,   20060, 20070,
                             20100, 20150, 20200, 20300, 20500, 20700, 231};
  const auto* const own = std::ranges::find(kPrizes, symbol);
  if (own == std::end(kPrizes)) return {symbol};
  const auto* from = std::ranges::find(kPrizes, last);
  if (from > own) from = kPrizes;
  return {from, own + 1};
}

ActingCoins::Coin ActingCoins::Read(int symbol) {
  if (symbol >= kTigers) return {.kind = Tiger};
  if (symbol >= kKinds) return {.kind = symbol / kKinds - 1, .tenths = symbol % kKinds};
  if (symbol < kJackpotKinds) return {};
  return {.kind = std::min(symbol / kJackpotKinds - 1, int(Dragon)),
          .jackpot = std::clamp(symbol / 10 % 10 - 1, 0, 3),
          .times = std::max(symbol % 10, 1)};
}

int ActingCoins::SymbolOf(Cell at) const {
  const Coin& coin = coins_.at(at);
  if (coin.jackpot >= 0) return (coin.kind + 1) * kJackpotKinds + (coin.jackpot + 1) * 10 + coin.times;
  return (coin.kind + 1) * kKinds + coin.tenths;
}

std::vector<Cell> ActingCoins::Land(const Grid& board) {
  std::vector<Cell> acting;
  for (int x = 0; x < int(board.size()); ++x)
    for (int y = 0; y < int(board[std::size_t(x)].size()); ++y) {
      const int symbol = board[std::size_t(x)][std::size_t(y)];
      if (symbol == 0 || coins_.contains({x, y})) continue;
      Coin& coin = coins_[{x, y}] = Read(symbol);
      coin.hasActed = coin.kind == Plain;
      if (!coin.hasActed) acting.push_back({x, y});
    }
  std::ranges::stable_sort(acting, {}, [this](Cell at) { return coins_.at(at).kind; });
  return acting;
}

void ActingCoins::Act(Cell at) {
  Coin& acting = coins_.at(at);
  for (auto& [cell, coin] : coins_) {
    if (!coin.hasActed) continue;
    if (acting.kind == Tiger) acting.gathered += Worth(coin);
    if (acting.kind != Dragon) continue;
    coin.tenths *= 2;
    coin.gathered *= 2;
    coin.times = std::min(coin.times * 2, kMaxTimes);
  }
  acting.hasActed = true;
}

std::int64_t ActingCoins::Worth(const Coin& coin) const {
  if (coin.kind == Tiger) return coin.gathered;
  return coin.jackpot < 0 ? bet_ * coin.tenths / 10 : jackpots_[std::size_t(coin.jackpot)] * coin.times;
}
