#pragma once

#include "slot/board/cell_board.h"
#include "slot/machine/saved_progress.h"

// Shows the remaining boards of a feature, one spin for each. `place`: number of the last board that was shown.
Task<> PlayBoards(CellBoard& cells, std::vector<Grid> boards, SavedProgress<>& place, CellBoard::Pace pace,
                  std::function<Task<>(int shown)> after);
