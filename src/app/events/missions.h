#pragma once
// Missions and passes.

#include "app/events/kinds.h"
#include "engine/node.h"
#include "protocol/message.h"

struct RspMissionInfoEvent {
  msg::Sub<PlatEvent::Rsp_GetMissionInfo> msg;
};
struct RspCollectMissionEvent {
  msg::Sub<PlatEvent::Rsp_CollectMissionAward> msg;
};
struct UpdateMissionEvent {};
struct UpdateDailyMissionInfoEvent {};
struct UpdateWeeklyMissionInfoEvent {};
struct TipsMissionEvent {
  msg::Sub<PlatEvent::MissionInfo> info;
  PointMissionID missionID{};
};
struct MisssionGearEvent {
  msg::Sub<PlatEvent::Rsp_MissionGear> msg;
};
struct ShowMissionFrameWorkEvent {};
struct CloseMissionFrameWorkEvent {};
struct ClsoeMissionAwardEvent {};
struct ClsoeMissionDailyEvent {};
struct RspCollectPassAwardEvent {
  msg::Sub<PlatEvent::Rsp_CollectPassAward> Msg;
};
struct RspCollectPassAwardEndEvent {};
struct RspNotifyUserPassInfoEvent {
  msg::Sub<PlatEvent::Rsp_NotifyUserPassInfo> msg;
};
struct RspGoldExchangePassEvent {
  msg::Sub<PlatEvent::Rsp_GoldExchangePass> Msg;
};
struct RspCollectGoldPassExchangeEvent {};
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
struct RspNewSlotsResetEvent {};
struct ColNMCardRewardEvent {
  msg::Sub<PlatEvent::Rsp_ColNMCardReward> msg;
};
struct RspCollectNewbieMFEvent {
  msg::Sub<PlatEvent::Rsp_CollectNewbieMF> msg;
};
struct GrowthFUndPassBuyCollectEvent {};
struct RspOutNewThemeCardEvent {
  msg::Sub<PlatEvent::Rsp_OutNewThemeCard> rsp;
};
struct RspGetNewSlotsPassNotifyEvent {};
struct RspNewSlotsPassNotify {
  msg::Sub<PlatEvent::Rsp_NoticeUserNewThemePassInfo> msg;
};
struct RspNewSlotsPassReward {
  msg::Sub<PlatEvent::Rsp_ColNewThemePassReward> msg;
};
struct RspUnlockNewThemePass {
  msg::Sub<PlatEvent::Rsp_UnlockNewThemePass> msg;
};
struct RspBuyNewThemeRsp {
  msg::Sub<PlatEvent::Rsp_CacheNewThemeID> msg;
};
