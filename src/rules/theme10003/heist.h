#pragma once
// The bonus of machine 10003 is a heist, in which the player opens safes. Some safes contain coins, others guards.

#include <cstdint>
#include <span>

namespace Heist {

constexpr int kWild = 1001, kScatter = 2001, kSafe = 2011;
constexpr int kSafesNeeded = 3, kItems = 11, kLives = 2, kJackpots = 4;

struct Find {
  enum Kind { Guard, Coins, Jackpot } kind = Guard;
  std::int64_t value = 0;  // the number of coins, or the jackpot's index from 0
};
constexpr Find FindOf(std::int64_t entry) {
  constexpr std::int64_t kFirstJackpot = 11, kFirstCoins = 21;
  if (entry >= kFirstCoins) return {Find::Coins, entry};
  if (entry >= kFirstJackpot && entry < kFirstJackpot + kJackpots) return {Find::Jackpot, entry - kFirstJackpot};
  return {};
}

// Returns how many safes the player opens until the second guard is found.
constexpr int CountOpened(std::span<const std::int64_t> list) {
  int lives = kLives, opened = 0;
  while (lives > 0 && opened < kItems && std::size_t(opened) < list.size())
    lives -= FindOf(list[std::size_t(opened++)]).kind == Find::Guard;
  return opened;
}
constexpr std::int64_t CoinsIn(std::span<const std::int64_t> list) {
  std::int64_t coins = 0;
  for (const std::int64_t entry : list.first(std::size_t(CountOpened(list))))
    if (const Find find = FindOf(entry); find.kind == Find::Coins) coins += find.value;
  return coins;
}

}  // namespace Heist
