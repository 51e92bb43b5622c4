#pragma once
// A hold-and-spin in which helpers land among the coins. There are three kinds:
// - one pays all coins at once
// - one multiplies all coins
// - one lets the player pick prizes, and turns into a coin with their sum

#include <span>

#include "rules/cells.h"

namespace HelperRespins {

constexpr int kPick = 2004, kPower = 2005;
constexpr int kNothing = 3000;  // greater numbers are coins; 3005 is worth 5 tenths of the bet
constexpr int kFirstJackpot = 21, kLastJackpot = 24;
constexpr int kSpins = 5;  // number of respins at the start; each symbol that lands adds one

constexpr bool IsCoin(int symbol) { return symbol > kNothing; }
constexpr bool IsJackpot(int symbol) { return symbol >= kFirstJackpot && symbol <= kLastJackpot; }
constexpr bool IsBonus(int symbol) { return symbol > 2000 || IsJackpot(symbol); }
constexpr int TimesOf(int symbol) {  // the factor of a helper that multiplies all coins; 0: another symbol
  return symbol == 2001 ? 2 : symbol == 2002 ? 5 : symbol == 2003 ? 10 : symbol == 2006 ? 20 : 0;
}
constexpr bool Leaves(int symbol) { return symbol == kPower || TimesOf(symbol) > 0; }

bool Has(const Grid& board, int symbol);
int TimesOn(const Grid& board);  // product of the factors of all helpers that multiply; 1: none
int Tenths(const Grid& board);   // worth of all coins on the board, in tenths of the bet

// Returns the board after its helpers have acted. `picked`: the coin that replaces the helper kPick. Its worth is the
// sum of the prizes that the player has picked.
Grid Settled(const Grid& board, int picked);
// Returns what the helper kPower has paid on all boards up to `shown`, in tenths of the bet.
int PaidByPower(std::span<const Grid> boards, int shown);

struct Spins {
  int left = kSpins, total = kSpins;
  bool operator==(const Spins&) const = default;
};
Spins SpinsAt(std::span<const Grid> boards, int shown);

}  // namespace HelperRespins
