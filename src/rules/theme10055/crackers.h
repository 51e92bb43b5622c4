#pragma once
// What the crackers' machine and its server must agree about. Crackers of three colours hold coins. When some go off,
// the coins on the reels begin a hold-and-spin, to which each colour adds something.

#include "rules/hold_spins.h"

namespace Crackers {

enum Colour { Purple, Red, Green };  // coins grow; a second board; a fourth spin
constexpr int kColours = 3, kFirstCracker = 31, kFirstJackpot = 5001;

struct Coin {
  int tenths = 0;    // of the bet
  int jackpot = -1;  // or the server's number of it
  bool operator==(const Coin&) const = default;
};
Coin CoinOf(int symbol);                // also of the one in a cracker
int ColourOf(int symbol);               // of a cracker; -1 without one
int CrackerWith(int colour, int coin);  // the symbol that shows both

constexpr bool IsCoin(int symbol) { return symbol > 2000 && symbol < kFirstJackpot; }  // without a jackpot

constexpr HoldRules RulesOf(bool hasGreen) { return {.spins = hasGreen ? 4 : 3}; }

Grid Grown(Grid board, const Grid& by);

// How many lamps a colour's wheel has lit at each level. The first three always are.
constexpr int kFull = 8;
int LampsAt(int colour, int level);

}  // namespace Crackers
