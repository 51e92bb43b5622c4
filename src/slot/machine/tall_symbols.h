#pragma once
// What is seen of a symbol as tall as several cells is one picture, so that it moves as a whole (rules/tall_symbols.h).
// `pictures`: "turkey_2_3" shows three parts from the second on.

#include "slot/board/symbols.h"

struct TallLook {
  const char* pictures = "";
  int first = 1, parts = 3;  // their numbers
  float cell = 140;
};
void AddTallLook(const std::string& machine, const TallLook& look);
// Before they are held there.
void AddTallSymbols(SlotGame& board, const std::string& machine, const TallLook& look, SymbolType type);
