#pragma once
// Player progress and shared data.

#include "app/events/kinds.h"
#include "protocol/message.h"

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
struct UpdateDoubleShowEvent {
  ShowType showType{};
};
struct RspGetUserStatsInfoEvent {
  msg::Sub<PlatEvent::UserStatsInfo> UserStatsInfo;
};
struct RspGetAllPropInfoEvent {
  msg::Sub<PlatEvent::Rsp_PropInfo> msg;
  bool bInit = false;
};
struct NotiffyUpdateRewardInfo {
  msg::Sub<PlatEvent::RewardInfo> info;
};
struct NotiffyRefreshDayEvent {};
struct RedPointEvent {};
struct PointChangeStateEvent {
  PointID id{};
  int parentIndex = 0;
  int index = 0;
  bool state = false;
};
struct GetFGiftEvent {
  msg::Sub<PlatEvent::Rsp_GetDollarPur> msg;
};
struct RankGetBroadcastListEvent {
  msg::Sub<PlatEvent::Rsp_GetBroadcastList> msg;
};
struct ChildChangeEvent {
  int childCount = 0;
};
struct PopUIFinishEvent {
  PopScene popScene{};
};
