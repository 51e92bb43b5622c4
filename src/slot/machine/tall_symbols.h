#pragma once
// Pictures of symbols that are several cells tall.

#include "slot/board/symbols.h"

struct TallLook {
  const char* pictures = "";
  int first = 1, parts = 3;  // number of the top cell's symbol, and height in cells
  float cell = 140;
};
void AddTallLook(const std::string& machine, const TallLook& look);
// Adds the pictures to the board. Call this before StickyCells shows symbols.
void AddTallSymbols(SlotGame& board, const std::string& machine, const TallLook& look, SymbolType type);
