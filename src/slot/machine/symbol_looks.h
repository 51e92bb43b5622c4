#pragma once
// Creates the templates of a machine's symbols: static on a reel, animated above it, and the frame of a win.

#include <functional>
#include <string>

#include "engine/ui.h"
#include "slot/board/symbols.h"

struct SymbolLook {
  int symbol = 0;            // the symbol's number, part of the templates' names
  const char* sprite = "";   // empty: as in the machine's look.json
  const char* caption = "";  // text that is written across the picture, below its centre
  // Add the machine's components and further pictures to the static and to the animated template.
  std::function<void(Node&)> standing, moving;
  float size = 118;
  const char* picture = "";  // path of the animated template's node with the picture; empty: its root
  AssetRef<ClipSet> clips;   // animations of the animated symbol; none: default animations, by their names
};

void AddSymbolLook(const std::string& machine, const SymbolLook& look);
// Adds all symbols of a machine, and the frame of a win. Symbols whose SymbolLook has no `standing` or `moving` get the
// components that most machines use.
void AddSymbols(const std::string& machine, std::vector<SymbolLook> looks, Vec2 frame = {134, 146});
// Adds a large picture of a symbol, which covers several cells: the symbol on a plate. StickyCells shows it if the
// board's list `Merged` has an entry with the number MergedSymbol(symbol, cells).
void AddMergedLook(const std::string& machine, int symbol, Cell cells, float cell = 140);
// Adds a text above the picture. `y`: from the picture's centre.
Text* AddSymbolText(Node& on, std::string name, float y, int fontSize);
// Adds a text for an amount to a symbol's picture: in the centre of a coin, or at the lower edge of another figure. In
// the machine's look.json, "#" marks symbols with an amount, such as "coin #". The text is readable even on small
// symbols; short amounts such as "1.5M" fit.
Text* AddSymbolAmount(Node& on, const std::string& machine, int symbol, std::string name = "Amount");
void AddSymbolFrame(const std::string& machine, Vec2 size);

// Returns an entry for a board's `Symbols`. `look`: the symbol whose templates it uses.
Symbol SymbolOf(const std::string& machine, int id, SymbolType type, int look);
