#pragma once
// Coins that stay where they land, in columns of different heights. Each new coin keeps its column's coins for three
// more spins. A full column pays its coins; with a fire link among them, it starts a bonus instead, on a board that
// grows. The server uses these rules to pay, the game to show it.

#include <array>
#include <optional>
#include <span>

#include "rules/cells.h"

namespace LockLink {

constexpr int kColumns = 5, kRows = 8, kHearts = 3, kRespins = 3;
constexpr std::array<int, kColumns> kHeights = {4, 4, 6, 6, 8};  // all end at the board's lower edge
constexpr int kFire = 3000;                                      // the fire link, which starts the bonus

constexpr bool Stays(int symbol) { return symbol >= kFire; }
constexpr bool IsOpen(Cell at) { return at.y >= kRows - kHeights[std::size_t(at.x)]; }

int Held(const Grid& board, int column);
inline bool IsFull(const Grid& board, int column) { return Held(board, column) == kHeights[std::size_t(column)]; }
// Returns the full column that has a fire link; the last one if there are several; -1: none.
int BurningColumn(const Grid& board);
// The column's only free cell; none if the column is full, or has several free cells.
std::optional<Cell> LastFree(const Grid& board, int column);

// A frame around adjacent coins of a column. Its kind shows how many coins the column still needs.
struct Frame {
  Cell top;
  int rows = 1;
  enum Kind { Plain, OneShort, Full } kind = Plain;
  bool operator==(const Frame&) const = default;
};
std::vector<Frame> FramesOf(const Grid& board);

// The worth of a coin: tenths of the bet, a jackpot, or both.
struct Worth {
  int tenths = 0;    // of the bet
  int jackpot = -1;  // the server's index; -1: none
  bool operator==(const Worth&) const = default;
};
// The number of tenths of the bet that a wheel's result adds to each coin. A result is this number plus 3000, or plus
// 4000.
constexpr int kWithJackpot = 4000;
constexpr int RaiseOf(int result) { return result - (result < kWithJackpot ? kFire : kWithJackpot); }
// The numbers of coins. Four numbers in a row, which differ by machine, are jackpots without coins.
struct Coins {
  static constexpr int kJackpots = 4;
  int firstJackpot = 3021;
  bool IsJackpotAlone(int symbol) const { return symbol >= firstJackpot && symbol < firstJackpot + kJackpots; }
  Worth Of(int symbol) const;
  int Raised(int symbol, int by) const;                        // `by`: the wheel's result
  bool MayRaise(const Grid& board, int column, int by) const;  // false: a coin would get a jackpot's number
  void RaiseAll(Grid& board, int column, int by) const;
};

// ---- The bonus: a board of 5 x 8, of which the upper four rows are closed ----

constexpr std::array<int, 4> kLocks = {8, 12, 16, 20};  // number of coins that opens each further row
int OpenRow(const Grid& board);                         // the uppermost open row
int MissingFor(const Grid& board, int lock);
// The respins left while board number `shown` is on the screen. A new coin in an open row brings back all three.
int RespinsLeft(std::span<const Grid> boards, int shown);

}  // namespace LockLink
