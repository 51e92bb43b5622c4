#pragma once
// The table-wide game of the diner's machine. The reels spin for all players together, and each winning row pays one of
// them.

#include <array>

namespace Party {

// kReels: number of reels with symbols. Another reel to the left shows which player each row pays.
constexpr int kSeats = 20, kRows = 6, kReels = 5;
constexpr int kSymbols = 7, kWild = 1001, kStar = 3100, kFirstSeat = 4000;
constexpr int kSpins = 10, kMoreSpins = 3, kStars = 3;

// Counts stars. Every third star brings a feature: first multipliers, then more spins, then multipliers again.
struct Stars {
  enum Brings { Nothing, Multipliers, Spins };
  int lit = 0;
  bool bringsSpins = false;
  Brings Add() {
    if (++lit < kStars) return Nothing;
    lit = 0;
    bringsSpins = !bringsSpins;
    return bringsSpins ? Multipliers : Spins;
  }
};

constexpr int kMultipliers = 10, kMultiplierRows = 5;
// Each multiplier applies to two players. Returns the seats of these players.
constexpr std::array<int, 2> SeatsOf(int multiplier) {
  const int first = multiplier < kMultiplierRows ? multiplier : multiplier + kMultiplierRows;
  return {first, first + kMultiplierRows};
}

}  // namespace Party
