#pragma once
// Clubs of players: what other features show of them.

#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct ClubAward;
struct Rsp_NotifyClubAddPoint;
}  // namespace PlatEvent

// Shows the club's result in the last season. `call` runs once when the panel closes.
struct UIClubRankEndData : UIPanelData {
  msg::Sub<PlatEvent::ClubAward> award;
  std::function<void()> call;
};

// --- Events ---

struct RspNotifyClubAddPointEvent {
  msg::Sub<PlatEvent::Rsp_NotifyClubAddPoint> msg;
};
