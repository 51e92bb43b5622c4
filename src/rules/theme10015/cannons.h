#pragma once
// Rules that the cannons' machine and its server share. A cannon shoots at the board of its colour, and coins that it
// hits are worth more.

#include <array>
#include <span>

#include "rules/hold_spins.h"

namespace Cannons {

enum Colour { Red, Green, Blue };
constexpr int kBoards = 3, kColumns = 5, kRows = 3, kSpins = 3;

constexpr int CannonOf(int symbol) {  // returns the cannon's colour; -1: the symbol isn't a cannon
  return symbol >= 21 && symbol <= 23 ? symbol - 21 : symbol >= 7001 && symbol <= 7003 ? symbol - 7001 : -1;
}
constexpr bool Stays(int symbol) { return symbol != 0 && symbol <= 7000; }  // false: cannons, which disappear

struct Coin {
  // Some coins act after they land:
  // - Red: reveals its worth
  // - Green: adds its worth to other coins
  // - Blue: gains worth with each spin
  enum { None, Plain, Red, Green, Blue } kind = None;
  int tenths = 0;    // the coin's worth in tenths of the bet
  int jackpot = -1;  // the jackpot's index; -1: the coin is worth `tenths`
  bool operator==(const Coin&) const = default;
};
Coin CoinOf(int symbol);
int Raised(int symbol, int tenths);  // adds to the coin's worth, and returns its new symbol; jackpots don't change

// In the functions below, `course` is what the screen shows at the start and after each spin. Each entry has three
// boards, side by side in 15 columns.

Grid BoardOf(const Grid& all, int board);
struct Shot {
  int shown = 0;  // index in `course` at the time of the shot
  Cell at;        // the cell that the shot hits; its column is counted across all three boards
  int tenths = 0;
};
// Returns the boards after coins have gained worth. Shots and green coins raise the worth of other coins.
Grid Acted(std::span<const Grid> course, int shown, std::span<const Shot> shots);
std::vector<Cell> Landed(std::span<const Grid> course, int shown);

struct State {
  int left = 0;  // spins that the board has left; also counts down while a full board waits for the others
  bool isFull = false, hasTurned = false;
  bool Turns() const { return left > 0 && !isFull; }
};
using States = std::array<State, kBoards>;
// Returns the state of each board after the spin at index `shown`. `open`: the boards that play from the start.
States StatesAt(std::span<const Grid> course, int shown, std::span<const int> open, std::span<const Shot> shots);

// Returns how often the blue coin in this cell has grown: once with each spin of its board.
int GrowthsOf(std::span<const Grid> course, int shown, Cell at, std::span<const int> open, std::span<const Shot> shots);

constexpr int kShotsToOpen = 7;  // number of hits that open a board
// Returns how broken the frame of a board looks, from 0 (whole) to 3 (open). `shots`: number of hits.
constexpr int LookOf(int shots) { return shots >= kShotsToOpen ? 3 : shots >= 4 ? 2 : shots >= 2 ? 1 : 0; }

}  // namespace Cannons
