#pragma once
// Rules that the crackers' machine and its server share. Crackers are symbols with a coin inside. When crackers burst,
// the coins start a hold-and-spin.

#include "rules/hold_spins.h"

namespace Crackers {

enum Colour { Purple, Red, Green };  // purple: coins gain worth; red: adds a second board; green: adds a fourth spin
constexpr int kColours = 3, kFirstCracker = 31, kFirstJackpot = 5001;

struct Coin {
  int tenths = 0;    // worth in tenths of the bet
  int jackpot = -1;  // the jackpot's index in the server's list; -1: none
  bool operator==(const Coin&) const = default;
};
Coin CoinOf(int symbol);                // the coin itself, or the coin inside a cracker
int ColourOf(int symbol);               // a cracker's colour; -1: no cracker
int CrackerWith(int colour, int coin);  // the symbol for a cracker with this coin
int CoinIn(int cracker);                // the symbol for the coin inside a cracker; 0: no coin

constexpr bool IsCoin(int symbol) { return symbol > 2000 && symbol < kFirstJackpot; }  // false for jackpots

constexpr HoldRules RulesOf(bool hasGreen) { return {.spins = hasGreen ? 4 : 3}; }

Grid Grown(Grid board, const Grid& by);

constexpr int kFullLevel = 8;
// Returns how many lamps of a colour's wheel are lit at this level.
int LampsAt(int colour, int level);

}  // namespace Crackers
