#pragma once
// Rules that the dice town's machine and its server share: the worth of its symbols.

#include <cstdint>

#include "rules/cells.h"

namespace DiceTown {

constexpr int kColumns = 5, kRows = 4;
constexpr int kWild = 1001, kFirstPot = 11, kPots = 2, kGrand = 2;

// Sticky symbols: coins, and pots that win a jackpot. Coin 3002 is worth two tenths of the bet.
struct Coin {
  int tenths = 0, jackpot = -1;
};
constexpr Coin CoinOf(int symbol) {
  constexpr int kNone = 3000;
  if (symbol >= kFirstPot && symbol < kFirstPot + kPots) return {.jackpot = symbol - kFirstPot};
  return {.tenths = symbol > kNone ? symbol - kNone : 0};
}
constexpr bool Stays(int symbol) { return CoinOf(symbol).tenths > 0 || CoinOf(symbol).jackpot >= 0; }

// Symbols 2001 to 2010 are 1 to 10 tickets, which fill the table's meter.
constexpr int TicketsOf(int symbol) {
  constexpr int kNone = 2000, kMaxCount = 10;
  return symbol > kNone && symbol <= kNone + kMaxCount ? symbol - kNone : 0;
}
constexpr std::int64_t WorthOfTickets(int tickets, std::int64_t bet) { return bet * 3 * tickets / 1000; }

// A large picture that covers several reels with the same symbol. `reels`: number of reels, from the first one on; 0:
// no picture.
struct Merge {
  int symbol = 0, reels = 0;
};
Merge MergeOf(const Grid& reels);

}  // namespace DiceTown
