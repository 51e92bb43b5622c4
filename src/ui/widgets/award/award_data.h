#pragma once
// The data with which the smaller panels for rewards are opened.

#include <functional>
#include <string>
#include <vector>

#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct PropExpireInfo;
}

// Shows which of the player's items have expired, one after the other.
struct UIAwardPropExprieData : UIPanelData {
  std::vector<msg::Sub<PlatEvent::PropExpireInfo>> propExpireInfos;
  std::function<void()> callback;
};
struct UIAwardSingleData : UIPanelData {
  int type = 0;
  std::string info;
  std::function<void()> callback;
};
