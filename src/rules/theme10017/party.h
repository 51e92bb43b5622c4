#pragma once
// The table-wide game at the diner, which starts when all seats are taken. The server plays it, the game shows it.

#include <array>

namespace Party {

// kReels doesn't count the first reel, which shows players instead of symbols: each row pays the player in it.
constexpr int kSeats = 20, kRows = 6, kReels = 5;
constexpr int kSymbols = 7, kWild = 1001, kStar = 3100, kFirstSeat = 4000;
constexpr int kSpins = 10, kMoreSpins = 3, kStars = 3;

// Counts stars. The first three bring multipliers for all seats, the next three more spins, then multipliers again ...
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

// The ten multipliers are on two reels of five. Each multiplier pays the two seats beside it.
constexpr int kMultipliers = 10, kMultiplierRows = 5;
constexpr std::array<int, 2> SeatsOf(int multiplier) {
  const int first = multiplier < kMultiplierRows ? multiplier : multiplier + kMultiplierRows;
  return {first, first + kMultiplierRows};
}

}  // namespace Party
