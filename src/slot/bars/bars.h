#pragma once
// The bars above and below every machine.

#include "engine/assets.h"
#include "framework/ui_panel.h"

struct UIBottomNormalNodeData : UIPanelData {
  AssetRef<Template> BottomUI;      // a machine's own body for the bar; none: the common one
  std::string OnTopOfBottomUIName;  // name of a template that is added to the bar; empty: none
};
void OpenBottomBar(UIBottomNormalNodeData data);
void OpenTopBar();

// Puts a panel of tools beside the win, below everything that the bar opens.
void PutUnderBottomBar(Node& tools);
