#pragma once
// A hold-and-spin with dolls. Some dolls change the coins, others open a row or add a spin.

#include <span>

#include "rules/cells.h"

namespace Dolls {

constexpr int kReels = 5, kRows = 6, kClosed = 3, kSpins = 3;
constexpr int kSymbolsForFeature = 3;  // number of coins that start the respins

constexpr int kFirstJackpot = 11, kJackpots = 5;
// The symbols of the dolls, and what each doll does.
enum Doll {
  GathersOn = 21,  // after every spin, gets the worth of all coins
  Gathers,         // gets the worth of all coins, once
  RaisesOn,        // raises the worth of some coins after every spin
  Raises,          // raises the worth of some coins, once
  Doubles,
  OpensRow,
  AddsSpin
};
// Symbols that count down to a jackpot: 30 turns into a jackpot after at most three more spins.
constexpr int kNoCount = 27, kFullCount = 37;
// Coins and dolls have their worth in their number. Examples with 5 tenths of the bet:
// - 3005: a coin
// - 10005: a doll that gathers coins once
// - 30005: a doll that gathers coins after every spin
constexpr int kCoin = 3000, kGathered = 10000, kGatheredOn = 30000;

constexpr bool IsCoin(int symbol) { return symbol > kCoin && symbol < kGathered; }
constexpr bool IsJackpot(int symbol) { return symbol >= kFirstJackpot && symbol < kFirstJackpot + kJackpots; }
constexpr bool IsCount(int symbol) { return symbol > kNoCount && symbol <= kFullCount; }
constexpr bool Leaves(int symbol) { return symbol >= Raises && symbol <= AddsSpin; }
constexpr int Tenths(int symbol) {
  return symbol >= kGatheredOn ? symbol - kGatheredOn
         : symbol >= kGathered ? symbol - kGathered
         : symbol > kCoin      ? symbol - kCoin
                               : 0;
}

struct Found {
  Cell at;
  int symbol = 0;
  bool operator==(const Found&) const = default;
};
// all symbols for which `which` is true, column by column
std::vector<Found> AllOf(const Grid& board, bool (*which)(int symbol));
// Returns the dolls that change coins, in the order in which they act. For each of them, the server sends one more
// board.
std::vector<Found> ActsOn(const Grid& board);
// Returns the board after this doll has acted.
// - `closed`: number of closed rows, whose coins don't count
// - `raised`: the coins that the doll raises, each with the added tenths of the bet in `symbol`
Grid After(Grid board, const Found& doll, int closed, std::span<const Found> raised = {});

struct Stage {
  int left = kSpins, total = kSpins, closed = kClosed;
  bool operator==(const Stage&) const = default;
};
// A spin, and its boards in the server's list.
struct DollSpin {
  // indices of the boards right after the spin, and after the last doll has acted
  int landed = 0, last = 0;
  Stage after;
};
// Returns all spins. The first entry is the board before the first spin.
std::vector<DollSpin> SpinsOf(std::span<const Grid> boards);

Grid Staying(Grid board);  // returns the board without symbols that disappear before the next spin
// The worth of all coins in open rows, in tenths of the bet, without jackpots.
int TenthsOn(const Grid& board, int closedRows);

}  // namespace Dolls
