#pragma once
// What the piggy machine and its server must agree about: its coins.

#include <array>
#include <cstdint>

namespace PiggyCoins {

constexpr int kFirst = 2001;
constexpr std::array kTenths = {2, 5, 10, 20, 30, 40, 50, 70, 100, 150, 250, 500};  // of the bet, that each shows
constexpr bool IsDrawn(int symbol) { return symbol >= kFirst && symbol < kFirst + int(kTenths.size()); }
constexpr std::int64_t WorthOf(int coin, std::int64_t bet) {
  return bet / 10 * (IsDrawn(coin) ? kTenths[std::size_t(coin - kFirst)] : 1);
}

constexpr int kForFreeGames = 6;  // there each piggy pays what they showed together

}  // namespace PiggyCoins
