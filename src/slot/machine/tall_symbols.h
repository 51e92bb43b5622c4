#pragma once
// Pictures of symbols that are several cells tall (rules/tall_symbols.h). The visible part of a symbol is one picture,
// so that it moves as a whole. `pictures`: prefix of their names; "turkey_2_3" shows three cells, from the second one
// on.

#include "slot/board/symbols.h"

struct TallLook {
  const char* pictures = "";
  int first = 1, parts = 3;  // number of the first cell's symbol, and number of cells
  float cell = 140;
};
void AddTallLook(const std::string& machine, const TallLook& look);
// Adds the pictures to `board.Merged`, the list in which StickyCells looks for pictures of several cells. So call this
// before StickyCells shows symbols.
void AddTallSymbols(SlotGame& board, const std::string& machine, const TallLook& look, SymbolType type);
