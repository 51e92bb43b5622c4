#pragma once
// Symbols that stay in their cells for more than one spin: sticky wilds, coins, frames. They are in a layer above the
// reels that no spin clears, and are animated there when their cell wins.

#include "slot/board/slot_game.h"

class StickyCells {
 public:
  StickyCells(SlotGame& board, UILineAnimType layer);

  // Puts a symbol into a cell, in place of the last one. Returns none if the symbol has no animated template. With
  // `size`, one picture covers several cells, of which `at` is the top left one: the machine's picture for this size,
  // or else the normal one, enlarged.
  Node* Put(Cell at, int symbol, Cell size = {1, 1});
  void Take(Cell at);
  void Set(const std::map<Cell, int>& all);  // holds exactly these symbols; for re-entry, or a new bet
  Node* At(Cell at) const { return board_->LineAnim()->GetAnim(at.x, at.y, layer_); }
  const std::map<Cell, int>& All() const { return held_; }
  Vec3 PlaceOf(Cell at) const;  // the cell's position at rest, even while its reel turns

 private:
  void Cover(Cell at, Cell size, bool isCovered);

  Ref<SlotGame> board_;
  UILineAnimType layer_;
  std::map<Cell, int> held_;
  std::map<Cell, Cell> sizes_;
};
