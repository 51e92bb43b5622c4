#pragma once
// The templates of a machine's symbols: standing on a reel, moving above it, and the frame around a winning one.

#include <functional>
#include <string>

#include "engine/ui.h"
#include "slot/board/symbols.h"

struct SymbolLook {
  int symbol = 0;                               // in the templates' names
  const char* sprite = "";                      // none: as the machine's look.json says
  const char* caption = "";                     // below the middle, across the picture
  std::function<void(Node&)> standing, moving;  // adds the machine's own components and what else is to be seen
  float size = 118;
  const char* picture = "";  // where it is below the moving symbol; empty: on that itself
  AssetRef<ClipSet> clips;   // of the moving one; none: its motions' names tell how it moves
};

void AddSymbolLook(const std::string& machine, const SymbolLook& look);
// All of a machine's, with the frame around a winning one. Those that say nothing else only stand and move.
void AddSymbols(const std::string& machine, std::vector<SymbolLook> looks, Vec2 frame = {134, 146});
// One picture for so many cells of a symbol, for HeldCells: a plate with the symbol on it. Among the board's `Merged`
// it is MergedSymbol(symbol, cells).
void AddMergedLook(const std::string& machine, int symbol, Cell cells, float cell = 140);
// Over the picture, `y` from its middle.
Text* AddSymbolText(Node& on, std::string name, float y, int fontSize);
// The amount of a symbol that has "#" in the machine's look: over a coin's middle, else below the figure. However small
// the symbol is, it can be read; short ones like "1.5M" fit.
Text* AddSymbolAmount(Node& on, const std::string& machine, int symbol, std::string name = "Amount");
void AddSymbolFrame(const std::string& machine, Vec2 size);

// A row of a board's table of symbols. `look`: the symbol whose templates it shares.
Symbol SymbolOf(const std::string& machine, int id, SymbolType type, int look);
