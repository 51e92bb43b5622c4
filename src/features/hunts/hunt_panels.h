#pragma once
// Data for opening the hunts' panels.

#include "framework/ui_panel.h"

struct UIWorldHuntMainData : UIPanelData {
  bool bEnterOpen = false;  // true: the panel opens the hunt's cards at once, without a press
};
// A prize of the extra bet's small slot.
struct ExtraBetPrizeData : UIPanelData {
  int line = 0;
  std::int64_t win = 0;
};
