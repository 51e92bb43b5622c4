#pragma once
// A block that stands on a board and collects. It pays the coins that land under it and walks to every gem. With enough
// gems it grows, which brings more spins. The server plays it to know what it pays, the game to show it.

#include <functional>

#include "rules/cells.h"

// What the block gets for a symbol. One symbol may hold several of them.
struct BlockPrize {
  int tenths = 0;       // of the bet
  int jackpot = -1;     // the server's number of it
  bool isSpin = false;  // one more spin
  bool operator==(const BlockPrize&) const = default;
};
struct BlockSymbol {
  enum { Other, Coin, Gem } kind = Other;
  std::vector<BlockPrize> prizes;
};

struct Block {
  Cell at, size{2, 2};  // from its upper left
  int gems = 0;         // that it has collected, on all boards so far

  static Block Begin(int rows) { return {.at = {0, rows - 2}}; }
  bool Covers(Cell cell) const {
    return cell.x >= at.x && cell.y >= at.y && cell.x < at.x + size.x && cell.y < at.y + size.y;
  }
  bool operator==(const Block&) const = default;
};

struct BlockStep {
  enum { TakesCoin, TakesGem, Walks, Grows } what{};
  Cell at;           // of the symbol; otherwise the block's new place
  Cell size;         // its new size
  int part = 0;      // of the symbol
  BlockPrize prize;  // in there
  int spins = 0;     // that it brings
  bool operator==(const BlockStep&) const = default;
};

// All that it does on a board of five columns, in this order. The block is then where that has brought it.
std::vector<BlockStep> Collect(Block& block, const Grid& board, const std::function<BlockSymbol(int symbol)>& read);

// For the next size: how many gems it has of how many. Fully grown, it needs none.
struct GemMeter {
  int has = 0, needs = 0;
};
GemMeter GemsOf(int gems, int rows);

// The numbers of the symbols: a coin's or a gem's kind with its worth in tenths of the bet, or its jackpot.
BlockSymbol CashSymbol10054(int symbol);
BlockSymbol CashSymbol10065(int symbol);
