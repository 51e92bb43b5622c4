#pragma once
// Checks that run in every frame of all tests that play the game.

#include <string>
#include <vector>

#include "framework/ui_panel.h"

class SlotGame;

class FrameChecks {
 public:
  void Watch();

 private:
  struct Lasting {
    std::string what;
    int looks = 0;
    // Call this regularly with the current mistake, or "". Returns true only once, at the fifth successive call with
    // the same mistake.
    bool Comes(std::string now);
  };
  void WatchStakes(const SlotGame& board);

  bool wasAsking_ = false;
  std::vector<UIPanel*> open_;  // panels that were open in the last frame
  std::string together_;
  Lasting hidden_, unseen_;
  int frames_ = 0;
};
