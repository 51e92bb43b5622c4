#pragma once
// The piggy's way: eighteen steps from box to box, with four buildings.

#include "framework/ui_kit.h"
#include "themes/theme10001/define.h"

namespace Theme10001 {

struct UIMap_10001Data : UIPanelData {
  bool showAnim = false;            // the piggy moves one step on, and the map closes by itself
  std::function<void()> closeBack;  // once, when the map goes
};
void OpenMap(UIMap_10001Data data);  // an open one closes

}  // namespace Theme10001
