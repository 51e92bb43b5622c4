#pragma once
// The player's profile: name, picture and frame.

#include <string>

#include "framework/command.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct UserStatsInfo;
}

// --- Events ---
struct ChooseHeadRealEvent {
  int ChooseIndex = 0;
};
struct ChooseFrameRealEvent {
  int ChooseIndex = 0;
};
using ChooseHeadRealCommand = Publish<ChooseHeadRealEvent>;
using ChooseFrameRealCommand = Publish<ChooseFrameRealEvent>;

// --- Panel data ---

// Whose profile is shown. Only the player's own profile can be edited.
enum class UILobbyUserInfoType { Self = 1, Other };
struct UILobbyUserInfoData : UIPanelData {
  UILobbyUserInfoType type = UILobbyUserInfoType::Self;
  msg::Sub<PlatEvent::UserStatsInfo> extraMsg;  // data of the other player, if `type` is Other
};
