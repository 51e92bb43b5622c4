#pragma once
// Data for opening the panels of the road of features.

#include <functional>

#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct UserNoviceRoadCfg;
}

struct UIRookieRoadData : UIPanelData {
  bool needAnim = false;  // true: presents the new feature `cfg` with an animation
  msg::Sub<PlatEvent::UserNoviceRoadCfg> cfg;
};
struct UIRookieUnLockData : UIPanelData {
  int rookieID = 0;
  std::function<void(bool go)> callBack;  // called when the panel closes; `go`: the player wants to open the feature
};
