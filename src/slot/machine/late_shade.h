#pragma once
// Darkens a board while a late reel turns. What it is waited for stays bright, also while it still rolls by.

#include "slot/board/slot_game.h"

class LateShade : public AbstractMonoController {
 public:
  void Come(SlotGame& board, std::function<bool(int symbol)> isAwaited);
  void Leave();

 private:
  struct Rolling {
    int symbol = 0;
    Ref<Node> copy;
  };
  void OnLateFrame() override;  // the reels have moved
  void Lay();
  void SinkLanded();
  void FollowRolling();

  bool isHere_ = false;
  Ref<SlotGame> board_;  // none: it has gone
  std::function<bool(int)> isAwaited_;
  Ref<Node> window_;                 // above the shade, as large as what is open of the reels
  std::map<Cell, Rolling> rolling_;  // by reel and cell of its ring
};
