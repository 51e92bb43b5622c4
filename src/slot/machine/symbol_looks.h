#pragma once
// Creates the templates of a machine's symbols: static on a reel, animated in front of it, and the frame of a win.

#include <functional>
#include <string>

#include "engine/ui.h"
#include "slot/board/symbols.h"

struct SymbolLook {
  int symbol = 0;            // the symbol's number, part of the templates' names
  const char* sprite = "";   // name of the picture; empty: named after the machine and the symbol
  const char* caption = "";  // text across the picture
  // Add components and pictures to the symbol's templates: `standing` for the reel, `moving` for animations.
  std::function<void(Node&)> standing, moving;
  float size = 118;
  const char* picture = "";  // name of the node with the animated picture; empty: the template's root
  AssetRef<ClipSet> clips;   // animations; none: default ones
};

// `Fade`: fades out and in once a second. `Vanish`: disappears at once, and returns after 0.75 seconds.
enum class Blink { Fade, Vanish };
// Lets the symbols from `first` to `last` blink when they win. Others move.
void BlinkOnWin(std::vector<SymbolLook>& looks, int first, int last, Blink how = Blink::Fade);
void AddSymbolLook(const std::string& machine, const SymbolLook& look);
// Adds all symbols of a machine, and the frame around winning symbols.
void AddSymbols(const std::string& machine, std::vector<SymbolLook> looks, Vec2 frame = {134, 146});
// Adds a large picture of a symbol that covers several cells.
void AddMergedLook(const std::string& machine, int symbol, Cell cells, float cell = 140);
// Adds a text to a symbol. `y`: height above the picture's centre.
Text* AddSymbolText(Node& on, std::string name, float y, int fontSize);
// Adds a text for an amount, such as "1.5M", to a symbol's picture.
Text* AddSymbolAmount(Node& on, const std::string& machine, int symbol, std::string name = "Amount");
void AddSymbolFrame(const std::string& machine, Vec2 size);

// Returns an entry for a board's `Symbols`. `look`: number of the symbol whose pictures are used.
Symbol SymbolOf(const std::string& machine, int id, SymbolType type, int look);
