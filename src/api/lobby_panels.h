#pragma once

#include <functional>

#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_OutNewThemeCard;
}

// Asks the player to rate the app. The callback gets the player's choice.
struct UIRateData : UIPanelData {
  int type = 0;  // 1: the question comes after a win
  std::function<void(bool accepted)> closeBack;
};
struct UILoungeMainData : UIPanelData {
  bool openBuildDream = false;  // opens the dream town at once
};
// Asks whether the player wants to play in the VIP lounge or at the normal table.
struct UILoungeSelectData : UIPanelData {
  int playID = 0;
  std::function<void(int playID, int lounge)> callback;
};
struct UISawPuzzleData : UIPanelData {
  int themeID = 1030;
  msg::Sub<PlatEvent::Rsp_OutNewThemeCard> rsp;
};
