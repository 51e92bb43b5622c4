#pragma once
// What comes over the whole screen and goes: a large win with its sounds, and the dark behind a panel.

#include <map>
#include <set>
#include <string>

#include "framework/ui_panel.h"

class ShowRules {
 public:
  void Watch();  // in each frame

 private:
  struct Look {
    std::string sign, rays;
    int coins = 0;  // that rain in a second
    std::set<std::string> calls;
  };
  void Follow(const Node& screen, const std::string& size);
  void WatchWin();
  void WatchAfterglow();
  void WatchMasks();
  void Compare(const Node& screen, const std::string& size);

  std::map<std::string, Look> looks_;  // by the size's name
  Ref<UIPanel> shown_;
  std::string size_;
  double since_ = 0, brightSince_ = 0, glowsSince_ = 0;  // real time
  std::map<const Node*, double> leaving_;                // what is dark behind panels that go, since when
  bool isCompared_ = false, isMarked_ = false;
  int leaves_ = 0;  // for so many frames
};
