#pragma once
// Level-ups and what they unlock.

#include "framework/architecture.h"
#include "framework/command.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"

enum class PopScene;

namespace PlatEvent {
struct Pro_PointLevelUpInfo;
struct RewardInfo;
struct Rsp_GetBroadcastList;
struct Rsp_GetDollarPur;
struct UserStatsInfo;
}  // namespace PlatEvent

// Messages that the ticker under the level button shows in turn.
enum class ShowType {
  NULL_,
  DOUBLE_XP,
  DOUBLE_XP_TIME,
  DOUBLE_BURST,
  DOUBLE_BURST_TIME,
  LEVEL_RUSH,
  LEVEL_RUSH_TIME,
  X5_XP,
  X5_XP_TIME,
  X5_COIN,
  X5_COIN_TIME,
  NEW_LEVEL_RUSH,
  NEW_LEVEL_RUSH_TIME
};

struct ILevelSystem {
  int CurLv = -1;  // the new level, while its level-up hasn't been shown yet; -1: none

  // --- The queue of level-ups that haven't been shown yet ---
  // Returns the next level-up to show, or none if the queue is empty. Despite the name, sets nothing.
  virtual msg::Sub<PlatEvent::Pro_PointLevelUpInfo> SetLvlUp() const = 0;
  // removes the level-up that was just shown, and opens its pop-ups; returns how many are left
  virtual int PushLvlUp() = 0;
  virtual int LvlQueueCount() const = 0;

  // opens the level rush; returns false if none is running
  virtual bool ShowNewSprintLevelMain(int from, bool animate) = 0;

 protected:
  ~ILevelSystem() = default;
};

// --- Events ---

struct UpdateExEvent {
  std::int64_t exp = 0;
  std::int64_t lastExp = 0;
};
struct LvlUpEvent {};
struct RspPointLevelUpEvent {};
struct RspVipLevelUpEvent {
  bool upLevel = false;
};
struct UpdateDoubleEvent {
  ShowType showType{};
};
struct RspGetUserStatsInfoEvent {
  msg::Sub<PlatEvent::UserStatsInfo> UserStatsInfo;
};
struct RspGetAllPropInfoEvent {};
struct NotiffyUpdateRewardInfo {
  msg::Sub<PlatEvent::RewardInfo> info;
};
struct NotiffyRefreshDayEvent {};
struct GetFGiftEvent {
  msg::Sub<PlatEvent::Rsp_GetDollarPur> msg;
};
struct RankGetBroadcastListEvent {
  msg::Sub<PlatEvent::Rsp_GetBroadcastList> msg;
};
struct PopUIFinishEvent {
  PopScene popScene{};
};

// --- Panel data ---

// The panel for a level-up that brings more than coins, such as a higher bet.
struct UILvlUpData : UIPanelData {
  msg::Sub<PlatEvent::Pro_PointLevelUpInfo> lvl;
  Ref<Node> goldShowTrans;         // the node to which the level-up's coins fly
  std::function<void()> callback;  // called when the panel has closed
  bool bMultChange = false;
  float lastMult = 0, curMult = 0;
};
