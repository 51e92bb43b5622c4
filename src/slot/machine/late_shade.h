#pragma once
// Darkens a board while a late reel turns, or while what has brought a feature dances. What it is waited for stays
// bright, also while it still rolls by.

#include "slot/board/rolling_copies.h"

class LateShade : public AbstractMonoController {
 public:
  void Come(SlotGame& board, std::function<bool(int symbol)> isAwaited);
  void Leave();

 private:
  void OnLateFrame() override;  // the reels have moved
  void Lay();
  void SinkLanded();
  void Raise(const std::function<bool(int symbol)>& which);  // of those that have sunk

  bool isHere_ = false;
  Ref<SlotGame> board_;  // none: it has gone
  std::function<bool(int)> isAwaited_;
  Ref<Node> shade_, above_;
  std::unique_ptr<RollingCopies> rolling_;
};
