#pragma once
// Checks celebrations of big wins, with their sounds, and the dark masks behind panels.

#include <map>
#include <set>
#include <string>

#include "framework/ui_panel.h"

class OverlayChecks {
 public:
  void Watch();  // to be called in each frame

 private:
  struct Look {
    std::string sign, rays;
    int coins = 0;  // number of coins that fall per second
    std::set<std::string> calls;
  };
  void Follow(const Node& screen, const std::string& size);
  void WatchWin();
  void WatchAfterglow();
  void WatchMasks();
  void Compare(const Node& screen, const std::string& size);

  // What each size of win looks like, by the celebration's title, such as "BIG WIN".
  std::map<std::string, Look> looks_;
  Ref<UIPanel> shown_;
  std::string size_;
  // Times at which the celebration, its flash and its sum appeared, on the real clock.
  double since_ = 0, brightSince_ = 0, glowsSince_ = 0;
  std::map<const Node*, double> leaving_;  // masks of closing panels, and the time at which the panel began to close
  bool isCompared_ = false, isMarked_ = false;
  int leaves_ = 0;  // number of frames since the celebration began to close
};
