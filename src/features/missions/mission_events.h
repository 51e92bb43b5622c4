#pragma once
// Events of the missions and their pass.

#include <cstdint>
#include <string>

#include "api/mission.h"
#include "engine/node.h"
#include "framework/command.h"
#include "protocol/message.h"

namespace PlatEvent {
struct MissionInfo;
struct RewardInfo;
struct Rsp_CollectMissionAward;
struct Rsp_GetMissionInfo;
struct Rsp_GoldExchangePass;
}  // namespace PlatEvent

struct RspMissionInfoEvent {
  msg::Sub<PlatEvent::Rsp_GetMissionInfo> msg;
};
struct RspCollectMissionEvent {
  msg::Sub<PlatEvent::Rsp_CollectMissionAward> msg;
};
struct UpdateDailyMissionInfoEvent {};
struct UpdateWeeklyMissionInfoEvent {};
struct TipsMissionEvent {
  msg::Sub<PlatEvent::MissionInfo> info;
  PointMissionID missionID{};
};
struct ShowMissionFrameWorkEvent {};
struct ClsoeMissionAwardEvent {};
struct ClsoeMissionDailyEvent {};
struct RspGoldExchangePassEvent {
  msg::Sub<PlatEvent::Rsp_GoldExchangePass> Msg;
};
struct RspOpenPassChestNormalEvent {
  msg::Sub<PlatEvent::RewardInfo> rewardInfo;
};
struct ShowUIPassLevelUpEvent {};
struct PassCollectEvent {
  bool isShow = false;
};
struct PassCollectPlusEvent {
  bool isShow = false;
};
struct PassShowTipEvent {
  Ref<Node> Parent;
  int IsPlus = 0;
  std::string Value;
  int Index = 0;
  int Count = 0;
  float TextScale = 0;
  bool isCoin = false;
  std::int64_t coinNum = 0;
};
struct PassShowTipUnlockEvent {
  Ref<Node> Parent;
  int Level = 0;
  bool Active = false;
  float YOffset = 0;
};
struct RspCollectOneTimePassRewardEvent {};
struct RspNotifyUserOTPassInfoEvent {};
struct GrowthFUndPassBuyCollectEvent {};

// Commands that only send their event.
using PassCollectCommand = Publish<PassCollectEvent>;
using PassCollectPlusCommand = Publish<PassCollectPlusEvent>;
using PassShowTipCommand = Publish<PassShowTipEvent>;
using PassShowTipUnlockCommand = Publish<PassShowTipUnlockEvent>;
