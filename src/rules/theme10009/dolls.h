#pragma once
// A hold-and-spin with dolls. Coins stay, and the upper rows are closed at first. Some dolls raise, double or gather
// the coins: a spin's board is followed by one for each of these dolls, with the result. Others open a row or add a
// spin, and one symbol counts down to a jackpot. The server uses these rules to pay, the game to show it.

#include <span>

#include "rules/cells.h"

namespace Dolls {

constexpr int kReels = 5, kRows = 6, kClosed = 3, kSpins = 3;
constexpr int kToBegin = 3;  // coins that start it

constexpr int kFirstJackpot = 11, kJackpots = 5;
enum Doll {
  GathersOn = 21,  // after every spin
  Gathers,         // once
  RaisesOn,        // after every spin
  Raises,          // once, like all below; these disappear afterwards
  Doubles,
  OpensRow,
  AddsSpin
};
constexpr int kNoCount = 27, kFullCount = 37;                        // between them: the spins until a jackpot
constexpr int kCoin = 3000, kGathered = 10000, kGatheredOn = 30000;  // above each: worth in tenths of the bet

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
std::vector<Found> AllOf(const Grid& board, bool (*which)(int symbol));  // column by column
// The dolls that have a board of their own, in the order in which they act.
std::vector<Found> ActsOn(const Grid& board);
// The board after this doll has acted. `raised`: the tenths that it adds to each raised coin.
Grid After(Grid board, const Found& doll, int closed, std::span<const Found> raised = {});

struct Stage {
  int left = kSpins, total = kSpins, closed = kClosed;
  bool operator==(const Stage&) const = default;
};
// A spin, with the acts of its dolls. The first one is the board at the start.
struct DollSpin {
  int landed = 0, last = 0;  // indexes of the spin's board, and of its last doll's
  Stage after;
};
std::vector<DollSpin> SpinsOf(std::span<const Grid> boards);

Grid Staying(Grid board);  // without symbols that disappear before the next spin
// The worth of all coins in open rows, in tenths of the bet, without jackpots.
int TenthsOn(const Grid& board, int closedRows);

}  // namespace Dolls
