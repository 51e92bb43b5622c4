#pragma once
// The data with which the panels of a machine's pass are opened.

#include <functional>

#include "framework/ui_panel.h"

struct UINewSlotsPassData : UIPanelData {
  int ThemeID = 0;
};
struct UINewSlotsPassCollectData : UIPanelData {
  int themeID = 0;
  int index = 0;                // number of the pass's cycle, from 0; a new cycle begins after the last mission
  int type = 0;                 // 0: the player hasn't bought the pass; else: bought
  std::function<void()> asked;  // called when the rewards have been requested
};
struct UISawPuzzleRuleData : UIPanelData {
  int themeID = 0;
  int type = 1;  // the page of the rules, from 1
};
