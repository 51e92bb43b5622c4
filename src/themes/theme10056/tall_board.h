#pragma once
// The free games' board. Each reel has its own height, and can grow.

#include "slot/machine/reel_windows.h"

namespace Theme10056 {

class TallBoard {
 public:
  TallBoard(SlotGame& board, Node& frame);
  // Shows the reels with these heights. `grows`: whether the change is animated.
  void Show(const std::vector<int>& heights, bool grows = false);
  void EndAnimation() { Show(heights_); }
  const std::vector<int>& Heights() const { return heights_; }

 private:
  Ref<SlotGame> board_;
  Ref<Node> frame_;
  ReelWindows windows_;
  std::vector<int> heights_, framed_;
  std::vector<Ref<Tween>> growing_;

  void DrawFrame(float scale);
};

}  // namespace Theme10056
