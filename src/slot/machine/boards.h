#pragma once
// Creates a machine's boards. The screen's layout has a node for each board, as large as its reels.

#include "engine/element.h"
#include "slot/board/slot_game.h"

class CellBoard;

struct BoardSetup {
  int reels = 5, rows = 3;
  int closedRows = 0;               // number of top rows that the server doesn't send; they show normal symbols
  int strips = 1001, lines = 1001;  // IDs of the reel strips and paylines in the machine's configuration
  bool isCells = false;             // each cell spins by itself
};
// Creates all boards, still hidden.
std::vector<Ref<SlotGame>> BoardsOf(std::span<const BoardSetup> setups, Elements<Node>& places,
                                    const std::vector<Symbol>& symbols);

// `make` creates symbols when they first appear, for machines with a separate symbol for each amount.
void SetSymbolFactory(SlotGame& board, std::function<Symbol(int id)> make);

// Loads reel strips and paylines from the configuration, and clears old wins.
void LoadReels(SlotGame& board, int strips, int lines);
// Makes each cell of the board spin by itself. `strips`: ID of the reel strips in the machine's configuration.
CellBoard& AddCellBoard(SlotGame& board, int columns, int rows, int strips);

// Shows a result without a spin. Rows that the result lacks show normal symbols.
void ShowReels(SlotGame& board, const msg::Sub<Slot2::TWheelInfo>& wheel);
// Returns random symbols of the board's strips. Special symbols are left out, because they would look like a win.
Slot2::TWheelInfo PlainRows(const SlotGame& board, int rows);

// Spins an additional board, without a request to the server.
//  turns: seconds until the reels get their result
//  mayLand: returns false while the reels must keep turning; none: they always may land
Task<> SpinSideBoard(SlotGame& board, CommonSpinResult result, std::vector<SlotStartSpinCfg> starts = {},
                     std::vector<SlotStopSpinCfg> stops = {}, float turns = 0, std::function<bool()> mayLand = {});
