#pragma once
// The bars above and below every machine.

#include "engine/assets.h"
#include "framework/ui_panel.h"

struct UIBottomNormalNodeData : UIPanelData {
  AssetRef<Template> BottomUI;      // replaces the content of the bottom bar; none: the default content
  std::string OnTopOfBottomUIName;  // name of a template that is added to the bar; empty: none
};
void OpenBottomBar(UIBottomNormalNodeData data);
void OpenTopBar();

// Adds a panel of tools to the bottom bar, beside the win. Menus that the bar opens cover this panel.
void PutUnderBottomBar(Node& tools);
