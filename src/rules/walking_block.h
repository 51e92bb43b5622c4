#pragma once
// A block on a board, which pays the coins that land under it, and walks to every gem. Gems make it grow, which brings
// more spins. The server uses these rules to pay, the game to show it.

#include <functional>

#include "rules/cells.h"

// One of the prizes that the block gets for a symbol.
struct BlockPrize {
  int tenths = 0;       // of the bet
  int jackpot = -1;     // the server's index; -1: none
  bool isSpin = false;  // one more spin
  bool operator==(const BlockPrize&) const = default;
};
struct BlockSymbol {
  enum { Other, Coin, Gem } kind = Other;
  std::vector<BlockPrize> prizes;
};

struct Block {
  Cell at, size{2, 2};  // the upper left cell, and the size
  int gems = 0;         // collected on all boards so far

  static Block Begin(int rows) { return {.at = {0, rows - 2}}; }
  bool Covers(Cell cell) const {
    return cell.x >= at.x && cell.y >= at.y && cell.x < at.x + size.x && cell.y < at.y + size.y;
  }
  bool operator==(const Block&) const = default;
};

struct BlockStep {
  enum { TakesCoin, TakesGem, Walks, Grows } what{};
  Cell at;           // the symbol's cell, or the block's new upper left one
  Cell size;         // the block's new size
  int part = 0;      // index of the symbol's prize
  BlockPrize prize;  // the symbol's prize
  int spins = 0;     // number of spins that this step adds
  bool operator==(const BlockStep&) const = default;
};

// All steps of the block on a board of five columns, in this order. Updates `block`.
std::vector<BlockStep> Collect(Block& block, const Grid& board, const std::function<BlockSymbol(int symbol)>& read);

// The gems for the block's next size: the player has `has` of `needs`. Both are 0 at full size.
struct GemMeter {
  int has = 0, needs = 0;
};
GemMeter GemsOf(int gems, int rows);

// Read a symbol's number: coin or gem, with its worth in tenths of the bet, or its jackpot.
BlockSymbol CashSymbol10054(int symbol);
BlockSymbol CashSymbol10065(int symbol);
