#pragma once

#include "slot/board/cell_board.h"
#include "slot/machine/kept_place.h"

// Spins to one board after the other, from the one that he saw last. A spin counts as seen when it begins. `after`
// shows what each has changed; the place is its number.
Task<> WalkBoards(CellBoard& cells, std::vector<Grid> boards, KeptPlace<>& place, CellBoard::Pace pace,
                  std::function<Task<>(int shown)> after);
