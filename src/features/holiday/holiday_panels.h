#pragma once

#include <functional>

#include "framework/ui_panel.h"

struct UIHalloweenPassBuyCollectData : UIPanelData {
  std::function<void()> callback;  // called when the player closes the panel
  bool isGold = false;             // which track was bought
};
