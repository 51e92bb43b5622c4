#pragma once
// Events of the level rushes, and the data with which their panels are opened.

#include "api/level.h"
#include "framework/command.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct RewardInfo;
struct Rsp_NewNotifyRushInit;
struct Rsp_NewNotifyRushReward;
struct Rsp_NotifyRushReward;
struct UserLevelRushInfo;
}  // namespace PlatEvent

struct RspNotifyRushInitEvent {};
struct RspNotifyRushRewardEvent {
  msg::Sub<PlatEvent::Rsp_NotifyRushReward> msg;
};
struct RspNewNotifyRushInitEvent {
  msg::Sub<PlatEvent::Rsp_NewNotifyRushInit> msg;
};
struct RspNewNotifyRushRewardEvent {
  msg::Sub<PlatEvent::Rsp_NewNotifyRushReward> msg;
};

struct UpdateDoubleShowEvent {
  ShowType showType{};
};

// Commands that only send their event.
using UpdateDoubleCommand = Publish<UpdateDoubleEvent>;
using UpdateDoubleShowCommand = Publish<UpdateDoubleShowEvent>;

// --- Panel data ---

// Rewards of the first version of the level rush. Structs for the second version have "New" in their names.
struct UISprintLevelRewardData : UIPanelData {
  msg::Sub<PlatEvent::RewardInfo> rewardInfo;
  int reachLevel = 0;
  // the level rush to which the reward belongs; the next one may have begun already
  msg::Sub<PlatEvent::UserLevelRushInfo> rush;
};
struct UISprintLevelFinalRewardData : UISprintLevelRewardData {};
struct UINewSprintLevelData : UIPanelData {
  bool bPlayAnim = false;
  int from = 0;  // what has opened the panel: 0 a banner or the ticker, 1 the level tip, 2 a reached level
  msg::Sub<PlatEvent::Rsp_NewNotifyRushReward> msg;  // the reward that the panel shows first; none: no reward
};
struct UINewSprintLevelInitData : UIPanelData {
  int first = 0;
};
struct UINewSprintLevelRewardData : UIPanelData {
  msg::Sub<PlatEvent::RewardInfo> rewardInfo;
  int reachLevel = 0;
};
struct UINewSprintLevelFinalRewardData : UIPanelData {
  int index = 0;  // ID of the bingo card that the player gets for the last level
};
