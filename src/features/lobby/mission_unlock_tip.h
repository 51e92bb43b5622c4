#pragma once

#include <string>

#include "engine/math.h"
#include "framework/ui_panel.h"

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
