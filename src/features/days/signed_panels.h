#pragma once
// Data for opening the sign-in panels.

#include "framework/ui_panel.h"

namespace PlatEvent {
struct Rsp_ReceiveSignAward;
struct SignInfo;
}  // namespace PlatEvent

// A sign-in to be animated: the server's reply, and the player's progress before it.
struct SignIn {
  msg::Sub<PlatEvent::Rsp_ReceiveSignAward> award;
  msg::Sub<PlatEvent::SignInfo> before;
};

// Data of the two calendars. `signIn`: a new sign-in to animate; if empty, the calendar only shows the progress.
struct UISigned_NormalData : UIPanelData {
  std::optional<SignIn> signIn;
};
struct UISigned_NewData : UIPanelData {
  std::optional<SignIn> signIn;
};

// The coins of a day in the calendar of new accounts.
struct UISigned_AwardData : UIPanelData {
  std::int64_t coins = 0;
  int mult = -1;  // multiplier that is shown beside the coins, and already included in `coins`; -1: none
  AssetRef<Sprite> sprite;
  std::function<void()> callback;
};
