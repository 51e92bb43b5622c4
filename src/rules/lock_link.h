#pragma once
// Coins that stay where they land, in columns of different heights. Each new one keeps those of its column for three
// more spins. A full column pays them; with a fire link among them it begins a bonus instead, on a board that grows.
// The server plays it to know what it pays, the game to show it.

#include <array>
#include <optional>
#include <span>

#include "rules/cells.h"

namespace LockLink {

constexpr int kColumns = 5, kRows = 8, kHearts = 3, kRespins = 3;
constexpr std::array<int, kColumns> kHeights = {4, 4, 6, 6, 8};  // they stand on the board's lower edge
constexpr int kFire = 3000;                                      // the symbol that begins the bonus

constexpr bool Stays(int symbol) { return symbol >= kFire; }
constexpr bool IsOpen(Cell at) { return at.y >= kRows - kHeights[std::size_t(at.x)]; }

int Held(const Grid& board, int column);
inline bool IsFull(const Grid& board, int column) { return Held(board, column) == kHeights[std::size_t(column)]; }
// The one that begins the bonus; of several the last. None: -1.
int BurningColumn(const Grid& board);
std::optional<Cell> LastFree(const Grid& board, int column);  // where the column lacks only one

// Neighbours in a column have a frame around them, which tells how far the column is.
struct Frame {
  Cell top;
  int rows = 1;
  enum Kind { Plain, OneShort, Full } kind = Plain;
  bool operator==(const Frame&) const = default;
};
std::vector<Frame> FramesOf(const Grid& board);

// What the number of a coin says. It may be worth both.
struct Worth {
  int tenths = 0;    // of the bet
  int jackpot = -1;  // the server's number of it
  bool operator==(const Worth&) const = default;
};
// A wheel makes coins larger by so many tenths of the bet. Results from 4000 on count from there.
constexpr int kWithJackpot = 4000;
constexpr int RaiseOf(int result) { return result - (result < kWithJackpot ? kFire : kWithJackpot); }
// Four numbers in a row are jackpots alone, and each machine has its own.
struct Coins {
  static constexpr int kJackpots = 4;
  int firstJackpot = 3021;
  bool IsJackpotAlone(int symbol) const { return symbol >= firstJackpot && symbol < firstJackpot + kJackpots; }
  Worth Of(int symbol) const;
  int Raised(int symbol, int by) const;                        // `by`: what the wheel has stopped on
  bool MayRaise(const Grid& board, int column, int by) const;  // no coin would get a jackpot's number
  void RaiseAll(Grid& board, int column, int by) const;
};

// ---- The bonus: a board of 5 x 8, of which the upper four rows are closed ----

constexpr std::array<int, 4> kLocks = {8, 12, 16, 20};  // so many coins open one row more
int OpenRow(const Grid& board);                         // the uppermost open one
int MissingFor(const Grid& board, int lock);
// With board number `shown` on the screen. A coin in an open row brings all three back.
int RespinsLeft(std::span<const Grid> boards, int shown);

}  // namespace LockLink
