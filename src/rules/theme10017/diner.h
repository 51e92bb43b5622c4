#pragma once
// Rules that the diner's machine and its server share. During hold-and-spins, symbols with guests can land. They win
// free games.

#include "rules/tall_symbols.h"

namespace Diner {

constexpr int kReels = 3, kRows = 3;
constexpr int kTripleBar = 3, kBar = 5, kAnyBar = 6;  // kAnyBar: bars of different kinds
constexpr int kWild = 1001, kTripleWild = 1003;       // kWild to kTripleWild multiply their line by 1 to 3
// A milkshake is a wild as tall as the reels. kShake is its top part.
constexpr int kShake = 1004, kParts = 3;
constexpr int kParty = 1999, kCoin = 2000, kFirstJackpot = 3001, kFirstPerson = 3004;
constexpr int kSymbolsForRespins = 3, kGrand = 3;  // kGrand: the jackpot for a full board

// The four guests, and the free games that they bring:
// - OXBELL: spins go on as long as each one wins
// - FERROW: more wilds
// - QUILLET: two equal reels
// - TAMSKE: spins go on until the first win, which is multiplied
enum PresidentType { OXBELL, FERROW, QUILLET, TAMSKE, kPersons };

constexpr bool IsBar(int symbol) { return symbol >= kTripleBar && symbol <= kBar; }
constexpr bool IsWild(int symbol) { return symbol >= kWild && symbol < kShake + kParts; }
constexpr int TimesOf(int wild) { return wild <= kTripleWild ? wild - kWild + 1 : 1; }
constexpr bool Stays(int symbol) { return symbol >= kCoin; }

struct Reward {
  int tenths = 0;    // the symbol's worth in tenths of the bet
  int jackpot = -1;  // the jackpot's index; -1: none
  int person = -1;   // the guest whose free game is won, a PresidentType; -1: none
  bool operator==(const Reward&) const = default;
};
constexpr Reward RewardOf(int symbol) {
  if (symbol >= kFirstPerson) return {.person = symbol - kFirstPerson};
  if (symbol >= kFirstJackpot) return {.jackpot = symbol - kFirstJackpot};
  return {.tenths = symbol > kCoin ? symbol - kCoin : 0};
}

}  // namespace Diner
