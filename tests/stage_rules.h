#pragma once
// What holds in every frame, whatever is played.

#include <string>
#include <vector>

#include "framework/ui_panel.h"

class SlotGame;

class StageRules {
 public:
  void Watch();

 private:
  void WatchStakes(const SlotGame& board);

  bool wasAsking_ = false;
  std::vector<UIPanel*> open_;  // in the frame before
  std::string together_, hidden_;
  int frames_ = 0, lasts_ = 0;
};
