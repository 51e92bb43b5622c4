#pragma once
// Data for opening the world hunt's panel.

#include "framework/ui_panel.h"

struct UIWorldHuntMainData : UIPanelData {
  bool bEnterOpen = false;  // true: the panel opens the hunt's cards at once, without a press
};
