#pragma once
// What the panels of a machine's pass are opened with.

#include <functional>

#include "framework/ui_panel.h"

struct UINewSlotsPassData : UIPanelData {
  int ThemeID = 0;
};
struct UINewSlotsPassCollectData : UIPanelData {
  int themeID = 0;
  int index = 0;                // the cycle
  int type = 0;                 // 0: the pass is not his yet
  std::function<void()> asked;  // the server was
};
struct UISawPuzzleRuleData : UIPanelData {
  int themeID = 0;
  int type = 1;  // the page
};
