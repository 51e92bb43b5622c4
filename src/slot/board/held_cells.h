#pragma once
// What stands in cells of a board for longer than one spin: sticky wilds, coins, frames. It lies in a layer above the
// reels that no spin clears, and plays there when its cell wins.

#include "slot/board/slot_game.h"

class HeldCells {
 public:
  HeldCells(SlotGame& board, UILineAnimType layer);

  // In place of what is there; none for a symbol that never moves. One picture may cover several cells, of which `at`
  // is the top left one: that which the machine has for their size, else the usual one, enlarged.
  Node* Put(Cell at, int symbol, Cell size = {1, 1});
  void Take(Cell at);
  void Set(const std::map<Cell, int>& all);  // these and no others: after a return, for another bet
  Node* At(Cell at) const { return board_->LineAnim()->GetAnim(at.x, at.y, layer_); }
  const std::map<Cell, int>& All() const { return held_; }
  Vec3 PlaceOf(Cell at) const;  // where the cell rests, also while its reel turns

 private:
  void Cover(Cell at, Cell size, bool isCovered);

  Ref<SlotGame> board_;
  UILineAnimType layer_;
  std::map<Cell, int> held_;
  std::map<Cell, Cell> sizes_;
};
