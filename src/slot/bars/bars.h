#pragma once
// The bars above and below every machine.

#include "engine/assets.h"
#include "framework/ui_panel.h"

struct UIBottomNormalNodeData : UIPanelData {
  AssetRef<Template> BottomUI;      // the bar's body, where a machine has one of its own
  std::string OnTopOfBottomUIName;  // a template that stands beside it
};
void OpenBottomBar(UIBottomNormalNodeData data);
void OpenTopBar();

// A panel of tools beside the win meter: whatever the bar opens covers it.
void PutUnderBottomBar(Node& tools);
