#pragma once
// What the diner's machine and its server must agree about: classic reels with blanks between their symbols, and a
// hold-and-spin in which coins, jackpots and persons stay. Each person plays a free game of his own at its end.

#include "rules/tall_symbols.h"

namespace Diner {

constexpr int kReels = 3, kRows = 3;
constexpr int kTripleBar = 3, kBar = 5, kAnyBar = 6;  // bars of several kinds pay as the last one
constexpr int kWild = 1001, kTripleWild = 1003;       // those between them multiply what they complete
constexpr int kShake = 1004, kParts = 3;              // a wild as tall as the reels: its parts from the top
constexpr int kParty = 1999, kCoin = 2000, kFirstJackpot = 3001, kFirstPerson = 3004;
constexpr int kToBegin = 3, kGrand = 3;  // a full board wins that jackpot

// Spins for as long as they win; gets wilds; has two reels alike; spins until he wins, many times over.
enum PresidentType { OXBELL, FERROW, QUILLET, TAMSKE, kPersons };

constexpr bool IsBar(int symbol) { return symbol >= kTripleBar && symbol <= kBar; }
constexpr bool IsWild(int symbol) { return symbol >= kWild && symbol < kShake + kParts; }
constexpr int TimesOf(int wild) { return wild <= kTripleWild ? wild - kWild + 1 : 1; }
constexpr bool Stays(int symbol) { return symbol >= kCoin; }

struct Reward {
  int tenths = 0;    // of the bet
  int jackpot = -1;  // or the server's number of it
  int person = -1;   // or whose game
  bool operator==(const Reward&) const = default;
};
constexpr Reward RewardOf(int symbol) {
  if (symbol >= kFirstPerson) return {.person = symbol - kFirstPerson};
  if (symbol >= kFirstJackpot) return {.jackpot = symbol - kFirstJackpot};
  return {.tenths = symbol > kCoin ? symbol - kCoin : 0};
}

}  // namespace Diner
