#pragma once
// Rules that the crackers' machine and its server share. Crackers of three colours contain coins. When some of them
// burst, the coins on the reels start a hold-and-spin, which each of these colours improves.

#include "rules/hold_spins.h"

namespace Crackers {

enum Colour { Purple, Red, Green };  // their effects: coins grow; a second board; a fourth spin
constexpr int kColours = 3, kFirstCracker = 31, kFirstJackpot = 5001;

struct Coin {
  int tenths = 0;    // worth in tenths of the bet
  int jackpot = -1;  // the jackpot's index in the server's list; -1: none
  bool operator==(const Coin&) const = default;
};
Coin CoinOf(int symbol);                // returns a coin, or the coin in a cracker
int ColourOf(int symbol);               // a cracker's colour; -1: no cracker
int CrackerWith(int colour, int coin);  // the symbol for a cracker with this coin

constexpr bool IsCoin(int symbol) { return symbol > 2000 && symbol < kFirstJackpot; }  // false for jackpots

constexpr HoldRules RulesOf(bool hasGreen) { return {.spins = hasGreen ? 4 : 3}; }

Grid Grown(Grid board, const Grid& by);

// The number of lamps that are lit on a colour's wheel at each level. The first three always are.
constexpr int kFullLevel = 8;
int LampsAt(int colour, int level);

}  // namespace Crackers
