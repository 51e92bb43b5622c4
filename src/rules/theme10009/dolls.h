#pragma once
// A hold-and-spin with dolls. Coins stay, and the upper rows are closed at first. Some dolls raise, double or gather
// the coins: after each spin comes a board for each of them that has acted, with what it has made. Others open a row or
// add a spin, and one symbol counts down to a jackpot. The server plays it to know what it pays, the game to show it.

#include <span>

#include "rules/cells.h"

namespace Dolls {

constexpr int kReels = 5, kRows = 6, kClosed = 3, kSpins = 3;
constexpr int kToBegin = 3;  // coins on the reels

constexpr int kFirstJackpot = 11, kJackpots = 5;
enum Doll {
  GathersOn = 21,  // after every spin
  Gathers,         // once
  RaisesOn,        // after every spin
  Raises,          // once, as all that follow; and they leave
  Doubles,
  OpensRow,
  AddsSpin
};
constexpr int kNoCount = 27, kFullCount = 37;                        // between them: so many spins to a jackpot
constexpr int kCoin = 3000, kGathered = 10000, kGatheredOn = 30000;  // and so many tenths of the bet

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
// The dolls that make a board of their own, in their order.
std::vector<Found> ActsOn(const Grid& board);
// What one of them makes of the board. `raised`: what it gives to each coin that it raises.
Grid After(Grid board, const Found& doll, int closed, std::span<const Found> raised = {});

struct Stage {
  int left = kSpins, total = kSpins, closed = kClosed;
  bool operator==(const Stage&) const = default;
};
// A spin with all that its dolls have done; the first one is the board on which it begins.
struct DollSpin {
  int landed = 0, last = 0;  // numbers of boards
  Stage after;
};
std::vector<DollSpin> SpinsOf(std::span<const Grid> boards);

Grid Staying(Grid board);  // without what leaves before the next spin
int TenthsOn(const Grid& board,
             int closedRows);  // in tenths, without the jackpot; coins behind closed rows count nothing

}  // namespace Dolls
