#pragma once

#include "slot/board/cell_board.h"
#include "slot/machine/kept_place.h"

// Spins through all boards after `place`, which is the last one that the player has seen. A spin counts as seen when it
// begins. `after` shows what has changed on each board.
Task<> WalkBoards(CellBoard& cells, std::vector<Grid> boards, KeptPlace<>& place, CellBoard::Pace pace,
                  std::function<Task<>(int shown)> after);
