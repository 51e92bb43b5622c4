#pragma once
// The table-wide game of the diner's machine. It starts when all 20 seats of the table are taken; a player can have
// several seats. The reels spin for all players together, and each winning row pays one of them. The server calculates
// the wins by these rules, and the game shows them.

#include <array>

namespace Party {

// kReels: number of reels with symbols. To their left is another reel, which shows players: a row that wins pays the
// player who is shown in it.
constexpr int kSeats = 20, kRows = 6, kReels = 5;
constexpr int kSymbols = 7, kWild = 1001, kStar = 3100, kFirstSeat = 4000;
constexpr int kSpins = 10, kMoreSpins = 3, kStars = 3;

// Counts stars. The first three stars bring multipliers, which pay all seats at once. The next three bring more spins,
// the three after them multipliers again, and so on.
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

// Ten multipliers are shown in two columns of five, with the seats to their left and right. Each multiplier pays two
// seats: their credit times the multiplier. Returns the indices of these seats.
constexpr int kMultipliers = 10, kMultiplierRows = 5;
constexpr std::array<int, 2> SeatsOf(int multiplier) {
  const int first = multiplier < kMultiplierRows ? multiplier : multiplier + kMultiplierRows;
  return {first, first + kMultiplierRows};
}

}  // namespace Party
