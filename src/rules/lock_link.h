#pragma once
// Rules for sticky coins in columns of different heights. A full column pays its coins, or starts a bonus.

#include <array>
#include <optional>
#include <span>

#include "rules/cells.h"

namespace LockLink {

constexpr int kColumns = 5, kRows = 8, kHearts = 3, kRespins = 3;
// Number of rows in each column; all columns end at the board's lower edge.
constexpr std::array<int, kColumns> kHeights = {4, 4, 6, 6, 8};
// The symbol "fire link", which starts the bonus. Higher numbers are coins.
constexpr int kFire = 3000;

constexpr bool Stays(int symbol) { return symbol >= kFire; }
constexpr bool IsOpen(Cell at) { return at.y >= kRows - kHeights[std::size_t(at.x)]; }

int Held(const Grid& board, int column);
inline bool IsFull(const Grid& board, int column) { return Held(board, column) == kHeights[std::size_t(column)]; }
// Returns the last full column that contains a fire symbol (kFire); -1: none.
int BurningColumn(const Grid& board);
// Returns the column's free cell if only one is left; else none.
std::optional<Cell> LastFree(const Grid& board, int column);

// A frame around neighbouring coins in a column.
struct Frame {
  Cell top;
  int rows = 1;
  enum Kind { Plain, OneShort, Full } kind = Plain;
  bool operator==(const Frame&) const = default;
};
std::vector<Frame> FramesOf(const Grid& board);

// What a coin is worth: tenths of the bet, a jackpot, or both.
struct Worth {
  int tenths = 0;    // worth in tenths of the bet
  int jackpot = -1;  // the jackpot's index on the server; -1: none
  bool operator==(const Worth&) const = default;
};
// Coins with this number or a higher one pay a jackpot in addition to their worth.
constexpr int kWithJackpot = 4000;
// Converts a wheel's result: 3005 and 4005 both raise coins by 5 tenths of the bet.
constexpr int RaiseOf(int result) { return result - (result < kWithJackpot ? kFire : kWithJackpot); }
// Converts a coin's symbol into what the coin pays. The four symbols from `firstJackpot` on pay only a jackpot.
struct Coins {
  static constexpr int kJackpots = 4;
  int firstJackpot = 3021;
  bool IsJackpotAlone(int symbol) const { return symbol >= firstJackpot && symbol < firstJackpot + kJackpots; }
  Worth Of(int symbol) const;
  // the coin's symbol after the wheel has raised its worth; `by`: the wheel's result
  int Raised(int symbol, int by) const;
  // False if raising the column's coins would turn one of them into a jackpot symbol.
  bool MayRaise(const Grid& board, int column, int by) const;
  void RaiseAll(Grid& board, int column, int by) const;
};

// ---- The bonus. Its board has 5 x 8 cells, of which the upper four rows are closed at first. ----

constexpr std::array<int, 4> kLocks = {8, 12, 16, 20};  // coins needed to open each closed row
int OpenRow(const Grid& board);                         // index of the highest open row
int MissingFor(const Grid& board, int lock);
// Returns the number of respins left when `boards[shown]` is on the screen. A new coin in an open row resets it to 3.
int RespinsLeft(std::span<const Grid> boards, int shown);

}  // namespace LockLink
