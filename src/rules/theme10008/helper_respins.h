#pragma once
// A hold-and-spin with helpers that land among the coins. One pays all coins at once, one multiplies them, and both
// leave again; one becomes a coin that is worth what a pick has brought. The server plays it to know what it pays, the
// game to show it.

#include <span>

#include "rules/cells.h"

namespace HelperRespins {

constexpr int kPick = 2004, kPower = 2005;
constexpr int kNothing = 3000;  // above: coins, so many tenths of the bet
constexpr int kFirstJackpot = 21, kLastJackpot = 24;
constexpr int kSpins = 5;  // each symbol that lands adds one

constexpr bool IsCoin(int symbol) { return symbol > kNothing; }
constexpr bool IsJackpot(int symbol) { return symbol >= kFirstJackpot && symbol <= kLastJackpot; }
constexpr bool IsBonus(int symbol) { return symbol > 2000 || IsJackpot(symbol); }
constexpr int TimesOf(int symbol) {  // 0: it doesn't multiply
  return symbol == 2001 ? 2 : symbol == 2002 ? 5 : symbol == 2003 ? 10 : symbol == 2006 ? 20 : 0;
}
constexpr bool Leaves(int symbol) { return symbol == kPower || TimesOf(symbol) > 0; }

bool Has(const Grid& board, int symbol);
int TimesOn(const Grid& board);  // 1 without a multiplier
int Tenths(const Grid& board);   // that all its coins are worth

// When its helpers have done their work. `picked`: the coin that the pick has become.
Grid Settled(const Grid& board, int picked);
int PaidByPower(std::span<const Grid> boards, int shown);  // in tenths, on all boards until this one

struct Spins {
  int left = kSpins, total = kSpins;
  bool operator==(const Spins&) const = default;
};
Spins SpinsAt(std::span<const Grid> boards, int shown);

}  // namespace HelperRespins
