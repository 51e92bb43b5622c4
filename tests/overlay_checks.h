#pragma once
// Checks everything that covers the whole screen for a while: big-win celebrations with their sounds, and the dark
// masks behind panels.

#include <map>
#include <set>
#include <string>

#include "framework/ui_panel.h"

class OverlayChecks {
 public:
  void Watch();  // called in each frame

 private:
  struct Look {
    std::string sign, rays;
    int coins = 0;  // number of raining coins in a second
    std::set<std::string> calls;
  };
  void Follow(const Node& screen, const std::string& size);
  void WatchWin();
  void WatchAfterglow();
  void WatchMasks();
  void Compare(const Node& screen, const std::string& size);

  std::map<std::string, Look> looks_;  // by the title of the celebration, such as "BIG WIN"
  Ref<UIPanel> shown_;
  std::string size_;
  double since_ = 0, brightSince_ = 0, glowsSince_ = 0;  // real time
  std::map<const Node*, double> leaving_;  // the masks of closing panels, and since when each panel has been closing
  bool isCompared_ = false, isMarked_ = false;
  int leaves_ = 0;  // number of frames for which the celebration has been closing
};
