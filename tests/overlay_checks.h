#pragma once
// Checks what covers the whole screen for a while: big-win celebrations with their sounds, and the dark masks behind
// panels.

#include <map>
#include <set>
#include <string>

#include "framework/ui_panel.h"

class OverlayChecks {
 public:
  void Watch();  // in each frame

 private:
  struct Look {
    std::string sign, rays;
    int coins = 0;  // coins that rain in a second
    std::set<std::string> calls;
  };
  void Follow(const Node& screen, const std::string& size);
  void WatchWin();
  void WatchAfterglow();
  void WatchMasks();
  void Compare(const Node& screen, const std::string& size);

  std::map<std::string, Look> looks_;  // by the name of the win's size
  Ref<UIPanel> shown_;
  std::string size_;
  double since_ = 0, brightSince_ = 0, glowsSince_ = 0;  // real time
  std::map<const Node*, double> leaving_;                // since when each mask belongs to a panel that closes
  bool isCompared_ = false, isMarked_ = false;
  int leaves_ = 0;  // number of frames for which the celebration has been closing
};
