#pragma once

#include <functional>
#include <string>

#include "engine/math.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_OutNewThemeCard;
}

// A bubble at a button of the lobby, which says why the feature is locked.
struct MissionUnlockTipData : UIPanelData {
  enum class SceneType { Lobby = 1, Game };
  int LockTipType = -1;  // ID of the feature; -1: none
  ::MissionUnlockTipData::SceneType SceneType = SceneType::Lobby;
  Vec3 worldPos;
  std::string tips;      // the bubble's text; empty: says which level the feature needs
  bool bBottom = false;  // the bubble is below `worldPos`
  Vec2 Offset;
  bool bAutoClose = false;
  float fWatiTime = 3;  // seconds until the bubble closes by itself
};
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
