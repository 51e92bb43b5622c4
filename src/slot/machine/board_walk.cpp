#include "slot/machine/board_walk.h"

Task<> PlayBoards(CellBoard& cells, std::vector<Grid> boards, SavedProgress<>& place, CellBoard::Pace pace,
                  std::function<Task<>(int shown)> after) {
  for (int next = place.Get() + 1; next < int(boards.size()); ++next) {
    place.Set(next);
    co_await cells.Spin(boards[std::size_t(next)], pace);
    co_await after(next);
  }
}
