#pragma once
// Types of the timed bonus, and the data for opening its panels.

#include "ui/panels/system_view.h"

namespace PlatEvent {
struct Rsp_ReceiveFixedTimeAward;
}

enum BonusType : int { kSilverBonus = 1, kGoldBonus = 2, kMiniSlotBonus = 1001, kWheelBonus = 1002 };

using BonusAward = msg::Sub<PlatEvent::Rsp_ReceiveFixedTimeAward>;

struct UILobbyBonusEggData : UIPanelData {
  BonusAward Rsp;
};
struct UILobbyBonusRewardData : UIPanelData {
  BonusAward Rsp;
  UICloseBack back;  // called after the player has collected the reward
};
