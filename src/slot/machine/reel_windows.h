#pragma once
// Gives each reel its own height.

#include "slot/board/slot_game.h"

class ReelWindows {
 public:
  explicit ReelWindows(SlotGame& board);
  void Open(int reel, int rows, float seconds = 0);
  bool Sees(Cell at) const { return at.y >= board_->RowCount - rows_[std::size_t(at.x)]; }

 private:
  Ref<SlotGame> board_;
  std::vector<Ref<Node>> windows_;
  std::vector<int> rows_;
};
