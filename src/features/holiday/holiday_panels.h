#pragma once

#include <functional>

#include "framework/ui_panel.h"

struct UIHalloweenPassBuyCollectData : UIPanelData {
  std::function<void()> callback;  // called when the player closes the panel
  bool isGold = false;             // true: the player has bought the pass's gold track; false: the diamond track
};
