#pragma once
// Symbols that stay in their cells for more than one spin, such as sticky wilds.

#include "slot/board/slot_game.h"

class StickyCells {
 public:
  StickyCells(SlotGame& board, UILineAnimType layer);

  // Puts a symbol into a cell. A symbol of several cells (`size`) has its top left cell at `at`.
  // Returns none if the symbol has no animated template.
  Node* Put(Cell at, int symbol, Cell size = {1, 1});
  void Take(Cell at);
  void Set(const std::map<Cell, int>& all);  // replaces all symbols
  void FadeAll();                            // removes all symbols; they fade out, with their board if it is hidden now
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
