#pragma once
// Highlights wanted symbols while they roll by on a darkened board.

#include "slot/board/slot_game.h"

class RollingCopies {
 public:
  //  place: parent of the highlighted copies, in front of the darkened board
  //  openOf: returns the visible part of a reel, relative to the board's centre
  RollingCopies(SlotGame& board, Node& place, std::function<Rect(int reel)> openOf);
  // Call it in each frame, after the reels have moved.
  void Follow(const std::function<bool(int reel, int symbol)>& isWanted);

 private:
  struct Rolling {
    int symbol = 0;
    Ref<Node> copy;
  };
  Node& WindowOf(int reel);

  Ref<SlotGame> board_;
  Ref<Node> place_;
  std::function<Rect(int)> openOf_;
  std::map<int, Ref<Node>> windows_;
  std::map<Cell, Rolling> rolling_;  // key: the reel, and the cell's number on the reel
};
