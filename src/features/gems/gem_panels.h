#pragma once
// What the panels of the wish gems are opened with, and the guides through them.

#include "engine/ui/controls.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct RewardInfo;
struct WinBoxData;
}  // namespace PlatEvent

struct UIWishGemUnlockData : UIPanelData {
  msg::Sub<PlatEvent::WinBoxData> gem;
};
struct UIWishGemGetAwardData : UIPanelData {
  int level = 0;
  msg::Sub<PlatEvent::RewardInfo> reward;
};

// The button that a guide points at, and what it says of it when that differs.
struct GemGuideData : UIPanelData {
  Ref<Button> target;
  const char* words = nullptr;
  Ref<Node> shown;  // what stays in the light, when that is more than the button
};

struct WishGemAwardEnd {};  // he has collected what a gem has paid

void OpenWishTool();  // in the machine that is open
