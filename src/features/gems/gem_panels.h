#pragma once
// Data for opening the panels of the wish gems.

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

// The button that a guide points at.
struct GemGuideData : UIPanelData {
  Ref<Button> target;
  const char* words = nullptr;  // null: the guide's default text
  Ref<Node> shown;              // the area that stays bright; null: only the button
};

struct WishGemAwardEnd {};  // sent when the player has collected a gem's reward

// shows the player's gems in the current machine: the best one on a tab, and all four in a strip above it
void OpenWishTool();
