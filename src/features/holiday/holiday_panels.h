#pragma once

#include <functional>

#include "framework/ui_panel.h"

struct UIHalloweenPassBuyCollectData : UIPanelData {
  std::function<void()> callback;  // when he has seen it
  bool isGold = false;             // which track was bought
};
