#pragma once
// Rules that the thunderer's machine and its server share.

#include <cstdint>
#include <span>

#include "rules/cells.h"

namespace Thunder {

constexpr int kColumns = 5, kRows = 8;
// The server also sends the symbols above and below the visible rows.
constexpr int kRowsAbove = 6, kSentRows = 20;

// Coins fill the table's meter: symbol 2101 adds one, 2105 adds ten.
constexpr int kFirstCoin = 2101;
constexpr int CoinsOf(int symbol) {
  constexpr int kCoins[] = {1, 2, 3, 5, 10};
  return symbol >= kFirstCoin && symbol < kFirstCoin + 5 ? kCoins[symbol - kFirstCoin] : 0;
}
constexpr std::int64_t WorthOfCoins(int coins, std::int64_t bet) { return bet * coins / 200; }

// ---- Free games ----

constexpr int kScatter = 2001, kScatterRows = 3;  // kScatterRows: a scatter's height in cells

// A frame around a scatter, or around several scatters that touch.
struct Frame {
  int column = 0, top = 0, rows = 0, width = 1;
  int Cells() const { return rows * width; }
  bool operator==(const Frame&) const = default;
};
// Returns the frames around all scatters. `tops`: for each reel, the top row of its scatter; -1: none.
std::vector<Frame> FramesOf(std::span<const int> tops);
// Returns the number of free spins for each cell inside a frame. `stacks`: number of scatters on the reels.
constexpr int SpinsOfCell(int stacks) { return stacks >= 5 ? 5 : stacks == 4 ? 2 : 1; }

// ---- Respins ----

constexpr int kAllRows = 10, kLocked = -1;  // kLocked: a cell in a row that isn't open yet
constexpr int kBonus = 2011, kLevels = 3;   // 2011 to 2013 are bonus symbols; the higher ones pay more
constexpr int kFirstJackpot = 21, kJackpots = 5, kSpread = 26, kRaise = 27, kOpen = 28;

constexpr bool IsBonus(int symbol) { return symbol >= kBonus && symbol < kBonus + kLevels; }
constexpr bool IsSpecial(int symbol) { return symbol >= kFirstJackpot && symbol <= kOpen; }
// Returns the level of all bonus symbols, 0 to 2. Each kRaise on the board raises the level by one.
int LevelOf(const Grid& board);
int OpenRows(const Grid& board);

// The boards in the server's list, from the start of the respins. A respin can have several boards (NextSpin).
using Course = std::span<const Grid>;
// Returns the cells of the special symbols that are new on this board, in the order in which they act.
std::vector<Cell> Acting(Course course, int shown);
// Changes the board if one of these special symbols is in the cell:
// - kSpread adds bonus symbols around it
// - kOpen opens a row
void Act(Grid& board, Cell special);
Grid Acted(Course course, int shown);
int NextSpin(Course course, int shown);
struct Spins {
  int played = 0, all = 3;  // `all` grows by one with each respin that brings a new symbol
};
Spins SpinsAt(Course course, int shown);

constexpr int kMinAlike = 4;  // minimum number of equal symbols that pay
// Returns what a line of `count` equal symbols pays; 60 means one bet. `level`: 0 to 2, from LevelOf.
constexpr int PayOf(int count, int level) {
  constexpr int kPays[2][kLevels] = {{150, 180, 240}, {450, 600, 900}};
  return count < kMinAlike ? 0 : kPays[count > kMinAlike][level];
}

}  // namespace Thunder
