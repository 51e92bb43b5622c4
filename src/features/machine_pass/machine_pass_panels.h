#pragma once
// Panel data of a machine's pass.

#include <functional>

#include "framework/ui_panel.h"

struct UINewSlotsPassData : UIPanelData {
  int ThemeID = 0;
};
struct UINewSlotsPassCollectData : UIPanelData {
  int themeID = 0;
  int index = 0;                // the cycle, from 0
  int type = 0;                 // 0: the player hasn't bought the pass
  std::function<void()> asked;  // called when the rewards have been requested
};
struct UISawPuzzleRuleData : UIPanelData {
  int themeID = 0;
  int type = 1;  // the page of the rules, from 1
};
