#pragma once
// Bright copies of what is waited for, above a shade that lies over turning reels.

#include "slot/board/slot_game.h"

class RollingCopies {
 public:
  // `place` lies above the shade; `openOf`: what is seen of a reel, around the board's middle.
  RollingCopies(SlotGame& board, Node& place, std::function<Rect(int reel)> openOf);
  void Follow(const std::function<bool(int reel, int symbol)>& isWanted);  // in each frame, after the reels have moved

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
  std::map<Cell, Rolling> rolling_;  // by reel and cell of its ring
};
