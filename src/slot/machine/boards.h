#pragma once
// A machine's boards, made from a table. Their places lie in its screen's layout, as large as the reels.

#include "engine/element.h"
#include "slot/board/slot_game.h"

class CellBoard;

struct BoardSetup {
  int reels = 5, rows = 3;
  int closedRows = 0;               // of these, on top: no result has them, and they show fillers
  int strips = 1001, lines = 1001;  // in the machine's configuration
  bool isCells = false;             // each cell is a reel of its own: a CellBoard lays them out
};
// All are made before the first is shown, for a board that wakes becomes the current one. One that is current stays so.
std::vector<Ref<SlotGame>> BoardsOf(std::span<const BoardSetup> setups, Elements<Node>& places,
                                    const std::vector<Symbol>& symbols);

// Symbols whose number says what they are worth are made when they first come.
void MakeOthers(SlotGame& board, std::function<Symbol(int id)> make);

// Fresh reels from the configuration; what had been won on the old ones is forgotten.
void LoadReels(SlotGame& board, int strips, int lines);
// Lays a board out in cells that are reels of their own, as large as its symbols. What turns is darker than what is
// held. `strips`: those of a wheel that says `.isCells` in tools/machines/, for it has one for each cell.
CellBoard& AddCells(SlotGame& board, int columns, int rows, int strips);

// A free game begins with the reels that brought it, or goes on with those before it. On a higher board plain symbols
// stand above them.
void ShowReels(SlotGame& board, const msg::Sub<Slot2::TWheelInfo>& wheel);

// A spin without a request, of a board beside the current one: the bars and counters hear nothing of it. To spin
// several together, start their tasks, then await each. After `turns` seconds the reels are told where to land.
Task<> SpinAside(SlotGame& board, CommonSpinResult result, std::vector<SlotStartSpinCfg> starts = {},
                 std::vector<SlotStopSpinCfg> stops = {}, float turns = 0);
