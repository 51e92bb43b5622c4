#pragma once
// Darkens a board. Only symbols that win a feature, or can still win one, stay bright.

#include "slot/board/rolling_copies.h"

class ReelDimmer : public AbstractMonoController {
 public:
  void Come(SlotGame& board, std::function<bool(int symbol)> isAwaited);
  void Leave();

 private:
  void OnLateFrame() override;  // runs after the reels have moved
  void Lay();
  void CoverReels();
  void Uncover();
  void SinkLanded();
  void Raise(const std::function<bool(int symbol)>& which);  // moves landed symbols in front of the shade again

  bool isHere_ = false;
  Ref<SlotGame> board_;  // the darkened board; none: no board is dark
  std::function<bool(int)> isAwaited_;
  Ref<Node> shade_, above_;
  std::vector<Cell> uncovered_;  // cells of landed symbols that stay bright
  std::unique_ptr<RollingCopies> rolling_;
};
