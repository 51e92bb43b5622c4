#pragma once
// What the sign-in's panels are opened with.

#include "framework/ui_panel.h"

namespace PlatEvent {
struct Rsp_ReceiveSignAward;
struct SignInfo;
}  // namespace PlatEvent

// A sign-in that is shown as it happens: the answer, and how the player stood before it.
struct SignIn {
  msg::Sub<PlatEvent::Rsp_ReceiveSignAward> award;
  msg::Sub<PlatEvent::SignInfo> before;
};

// Without a sign-in they only show how the player stands.
struct UISigned_NormalData : UIPanelData {
  std::optional<SignIn> signIn;
};
struct UISigned_NewData : UIPanelData {
  std::optional<SignIn> signIn;
};

// The coins of a new player's day.
struct UISigned_AwardData : UIPanelData {
  std::int64_t coins = 0;
  int mult = -1;  // that is in them; -1: none to be shown
  AssetRef<Sprite> sprite;
  std::function<void()> callback;
};
