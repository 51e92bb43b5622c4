#pragma once
// Rules that the piggy machine and its server share: the worth of coins.

#include <array>
#include <cstdint>

namespace PiggyCoins {

constexpr int kFirst = 2001;
// The worth of each coin, in tenths of the bet.
constexpr std::array kTenths = {2, 5, 10, 20, 30, 40, 50, 70, 100, 150, 250, 500};
constexpr bool IsDrawn(int symbol) { return symbol >= kFirst && symbol < kFirst + int(kTenths.size()); }
constexpr std::int64_t WorthOf(int coin, std::int64_t bet) {
  return bet / 10 * (IsDrawn(coin) ? kTenths[std::size_t(coin - kFirst)] : 1);
}

constexpr int kCoinsForFreeGames = 6;  // number of coins that start free games

}  // namespace PiggyCoins
