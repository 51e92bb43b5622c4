#pragma once
// What the cannons' machine and its server must agree about. Three small boards hold coins while others spin. Cannons
// that land there shoot at the board of their colour: what they hit is worth more, and a board that rested wakes up.

#include <array>
#include <span>

#include "rules/hold_spins.h"

namespace Cannons {

enum Colour { Red, Green, Blue };
constexpr int kBoards = 3, kColumns = 5, kRows = 3, kSpins = 3;

constexpr int CannonOf(int symbol) {  // its colour; -1: none
  return symbol >= 21 && symbol <= 23 ? symbol - 21 : symbol >= 7001 && symbol <= 7003 ? symbol - 7001 : -1;
}
constexpr bool Stays(int symbol) { return symbol != 0 && symbol <= 7000; }  // cannons leave

struct Coin {
  enum { None, Plain, Red, Green, Blue } kind = None;  // the others act: red opens, green pays others, blue grows
  int tenths = 0;                                      // of the bet
  int jackpot = -1;                                    // or the server's number of it
  bool operator==(const Coin&) const = default;
};
Coin CoinOf(int symbol);
int Raised(int symbol, int tenths);  // jackpots stay as they are

// ---- The course: a list of all three boards, side by side in 15 columns ----

Grid BoardOf(const Grid& all, int board);
struct Shot {
  int shown = 0;  // on which board of the list
  Cell at;        // what it hits, among all columns
  int tenths = 0;
};
// Number `shown` once its shots have hit and its green coins have paid the others: the next spin begins so.
Grid Acted(std::span<const Grid> course, int shown, std::span<const Shot> shots);
std::vector<Cell> Landed(std::span<const Grid> course, int shown);

struct State {
  int left = 0;  // spins
  bool isFull = false, hasTurned = false;
  bool Turns() const { return left > 0 && !isFull; }
};
using States = std::array<State, kBoards>;
// With number `shown` on the screen. `open`: the boards that begin.
States StatesAt(std::span<const Grid> course, int shown, std::span<const int> open, std::span<const Shot> shots);

// How often a cell's blue coin has stood there after a spin of its board. It grows each time.
int GrowthsOf(std::span<const Grid> course, int shown, Cell at, std::span<const int> open, std::span<const Shot> shots);

// The look of a board's frame in the base game, from the shots that it has taken.
constexpr int kToOpen = 7;
constexpr int LookOf(int shots) { return shots >= kToOpen ? 3 : shots >= 4 ? 2 : shots >= 2 ? 1 : 0; }

}  // namespace Cannons
