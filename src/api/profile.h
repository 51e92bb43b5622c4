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
struct ChooseHeadEvent {
  int ChooseIndex = 0;
  bool IsEffective = false;
  bool IsLock = false;
  std::string PicUrl2;
};
struct ChooseHeadRealEvent {
  int ChooseIndex = 0;
};
struct ChooseFrameEvent {
  int ChooseIndex = 0;
  bool IsEffective = false;
  bool IsLock = false;
};
struct ChooseFrameRealEvent {
  int ChooseIndex = 0;
};
struct ChooseThemeEvent {
  int ChooseIndex = 0;
  bool IsEffective = false;
  bool IsLock = false;
};
struct ChooseThemeRealEvent {
  int ChooseIndex = 0;
};
struct ChangeNameEvent {
  std::string Name;
};
using ChooseHeadCommand = Publish<ChooseHeadEvent>;
using ChooseHeadRealCommand = Publish<ChooseHeadRealEvent>;
using ChooseFrameCommand = Publish<ChooseFrameEvent>;
using ChooseFrameRealCommand = Publish<ChooseFrameRealEvent>;
using ChooseThemeCommand = Publish<ChooseThemeEvent>;
using ChooseThemeRealCommand = Publish<ChooseThemeRealEvent>;
using ChangeNameCommand = Publish<ChangeNameEvent>;

// --- Panel data ---

// Whose profile is shown. Only the player's own profile can be edited.
enum class UILobbyUserInfoType { Self = 1, Other };
struct UILobbyUserInfoData : UIPanelData {
  UILobbyUserInfoType type = UILobbyUserInfoType::Self;
  msg::Sub<PlatEvent::UserStatsInfo> extraMsg;  // data of the other player, if `type` is Other
};
