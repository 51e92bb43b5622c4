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
  struct Lasting {
    std::string what;
    int looks = 0;
    bool Comes(std::string now);  // once, when it has stayed for a while
  };
  void WatchStakes(const SlotGame& board);

  bool wasAsking_ = false;
  std::vector<UIPanel*> open_;  // in the frame before
  std::string together_;
  Lasting hidden_, unseen_;
  int frames_ = 0;
};
