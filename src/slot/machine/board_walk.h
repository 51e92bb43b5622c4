#pragma once

#include "slot/board/cell_board.h"
#include "slot/machine/saved_progress.h"

// Spins through all boards after `place`, which is the last one that the player has seen. A spin counts as seen when it
// begins. `after` shows what has changed on each board.
Task<> PlayBoards(CellBoard& cells, std::vector<Grid> boards, SavedProgress<>& place, CellBoard::Pace pace,
                  std::function<Task<>(int shown)> after);
