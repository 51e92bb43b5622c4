#pragma once
// Rules for coins that stay where they land, in columns of different heights. When a new coin lands in a column, the
// column's coins stay for three more spins. A full column pays its coins. If one of its symbols is a "fire link"
// (kFire), a bonus begins instead, on a board that grows. The server uses these rules to pay, and the game uses them to
// show the same.

#include <array>
#include <optional>
#include <span>

#include "rules/cells.h"

namespace LockLink {

constexpr int kColumns = 5, kRows = 8, kHearts = 3, kRespins = 3;
// Number of rows in each column; all columns end at the board's lower edge.
constexpr std::array<int, kColumns> kHeights = {4, 4, 6, 6, 8};
// The symbol "fire link", which starts the bonus. Coins have higher numbers. Fire links and coins stay on the board.
constexpr int kFire = 3000;

constexpr bool Stays(int symbol) { return symbol >= kFire; }
constexpr bool IsOpen(Cell at) { return at.y >= kRows - kHeights[std::size_t(at.x)]; }

int Held(const Grid& board, int column);
inline bool IsFull(const Grid& board, int column) { return Held(board, column) == kHeights[std::size_t(column)]; }
// Index of the full column that contains a fire link (kFire). If there are several such columns, the last one; -1:
// none.
int BurningColumn(const Grid& board);
// The free cell of a column that needs only one more coin. None for other columns.
std::optional<Cell> LastFree(const Grid& board, int column);

// A frame around coins that are one below the other. Its kind shows whether the column is full, lacks one coin, or
// lacks more.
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
// A wheel beside the reels can raise the worth of each coin in a column. RaiseOf returns by how many tenths of the bet.
// The wheel's result is this number plus kFire, or plus kWithJackpot if the wheel hides the number until it stops. For
// coins, kWithJackpot has another meaning: from this symbol on, they pay tenths of the bet and a jackpot.
constexpr int kWithJackpot = 4000;
constexpr int RaiseOf(int result) { return result - (result < kWithJackpot ? kFire : kWithJackpot); }
// Converts the symbol numbers of coins into what they pay. The four numbers from `firstJackpot` on pay only a jackpot.
// `firstJackpot` depends on the machine.
struct Coins {
  static constexpr int kJackpots = 4;
  int firstJackpot = 3021;
  bool IsJackpotAlone(int symbol) const { return symbol >= firstJackpot && symbol < firstJackpot + kJackpots; }
  Worth Of(int symbol) const;
  // the coin's symbol after the wheel has raised its worth; `by`: the wheel's result
  int Raised(int symbol, int by) const;
  // False if a raised coin would get one of the numbers from `firstJackpot` on, which mean jackpots.
  bool MayRaise(const Grid& board, int column, int by) const;
  void RaiseAll(Grid& board, int column, int by) const;
};

// ---- The bonus. Its board has 5 x 8 cells, of which the upper four rows are closed at first. ----

constexpr std::array<int, 4> kLocks = {8, 12, 16, 20};  // number of coins on the board that opens each closed row
int OpenRow(const Grid& board);                         // index of the highest open row
int MissingFor(const Grid& board, int lock);
// The number of respins left while the board with the index `shown` is on the screen. When a new coin lands in an open
// row, the player has all three respins again.
int RespinsLeft(std::span<const Grid> boards, int shown);

}  // namespace LockLink
