#pragma once
// Creates a machine's boards from a table. Their places are nodes in the screen's layout, as large as the reels.

#include "engine/element.h"
#include "slot/board/slot_game.h"

class CellBoard;

struct BoardSetup {
  int reels = 5, rows = 3;
  int closedRows = 0;               // number of top rows that the server's results don't have; normal symbols fill them
  int strips = 1001, lines = 1001;  // IDs in the machine's configuration
  bool isCells = false;             // each cell is a reel of its own, laid out by a CellBoard
};
// Creates all boards, still hidden. If there is a current board, it stays the current one.
std::vector<Ref<SlotGame>> BoardsOf(std::span<const BoardSetup> setups, Elements<Node>& places,
                                    const std::vector<Symbol>& symbols);

// For symbols whose number contains their worth: `make` creates them when they first appear.
void SetSymbolFactory(SlotGame& board, std::function<Symbol(int id)> make);

// Loads reel strips and paylines from the configuration, and clears old wins.
void LoadReels(SlotGame& board, int strips, int lines);
// `strips`: ID of the reel strips in the machine's configuration, one for each cell. They are defined in
// tools/machines/, by a wheel with `.isCells`.
CellBoard& AddCellBoard(SlotGame& board, int columns, int rows, int strips);

// Shows a result without a spin, such as the reels that have won free games. If the board has more rows than the
// result, normal symbols fill the upper ones.
void ShowReels(SlotGame& board, const msg::Sub<Slot2::TWheelInfo>& wheel);

// Spins a board beside the current one, without a request, and without events for bars and counters. To spin several
// boards together, start all tasks, then await each. `turns`: seconds until the reels get their result.
Task<> SpinSideBoard(SlotGame& board, CommonSpinResult result, std::vector<SlotStartSpinCfg> starts = {},
                     std::vector<SlotStopSpinCfg> stops = {}, float turns = 0);
