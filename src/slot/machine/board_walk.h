#pragma once

#include "slot/board/cell_board.h"
#include "slot/machine/saved_progress.h"

// Shows the remaining boards of a feature, one spin for each. `place`: the last board that the player has seen. `after`
// is called after each spin.
Task<> PlayBoards(CellBoard& cells, std::vector<Grid> boards, SavedProgress<>& place, CellBoard::Pace pace,
                  std::function<Task<>(int shown)> after);
