#pragma once
// Rules for a block of cells that walks over a board. It pays for coins that land under it. It grows with each gem that
// it collects.

#include <functional>

#include "rules/cells.h"

// A prize that a symbol on the board brings. One symbol can bring several prizes.
struct BlockPrize {
  int tenths = 0;       // worth in tenths of the bet
  int jackpot = -1;     // the jackpot's index on the server; -1: none
  bool isSpin = false;  // true: the prize is another spin
  bool operator==(const BlockPrize&) const = default;
};
struct BlockSymbol {
  enum { Other, Coin, Gem } kind = Other;
  std::vector<BlockPrize> prizes;
};

struct Block {
  Cell at, size{2, 2};  // the block's upper left cell, and its size in cells
  int gems = 0;         // number of gems that the block has collected

  static Block Begin(int rows) { return {.at = {0, rows - 2}}; }
  bool Covers(Cell cell) const {
    return cell.x >= at.x && cell.y >= at.y && cell.x < at.x + size.x && cell.y < at.y + size.y;
  }
  bool operator==(const Block&) const = default;
};

struct BlockStep {
  enum { TakesCoin, TakesGem, Walks, Grows } what{};
  Cell at;           // for coins and gems: the symbol's cell; for Walks and Grows: the block's new upper left cell
  Cell size;         // for Walks and Grows: the block's size after the step
  int part = 0;      // for coins and gems: index of the prize among the symbol's prizes
  BlockPrize prize;  // for coins and gems: the prize itself
  int spins = 0;     // number of spins that the player gets by this step
  bool operator==(const BlockStep&) const = default;
};

// Returns all steps of the block in order, and updates `block`. `read`: converts a symbol's number into a coin or gem.
std::vector<BlockStep> Collect(Block& block, const Grid& board, const std::function<BlockSymbol(int symbol)>& read);

// Progress to the block's next size: `has` of `needs` gems. Both are 0 if the block can't grow any more.
struct GemMeter {
  int has = 0, needs = 0;
};
GemMeter GemsOf(int gems, int rows);

// These functions convert the symbol numbers of machines 10054 and 10065 into coins and gems.
BlockSymbol CashSymbol10054(int symbol);
BlockSymbol CashSymbol10065(int symbol);
