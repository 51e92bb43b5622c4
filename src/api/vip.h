#pragma once

#include "framework/ui_panel.h"

// The player's VIP tier, and what all of them bring.
struct UINewVipInfoData : UIPanelData {
  std::function<void()> callback;  // when it has closed
};
