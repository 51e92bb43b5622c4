#pragma once
// Island quest.

#include "protocol/message.h"

struct QuestIslandEvent {
  bool isShow = false;
};
struct QuestPassInfoEvent {
  bool isShow = false;
};
struct IslandAwardEvent {
  msg::Sub<PlatEvent::Rsp_IslandAward> msg;
};
struct IslandPassEvent {
  msg::Sub<PlatEvent::Rsp_IslandPass> msg;
};
struct IslandSkipEvent {
  msg::Sub<PlatEvent::Rsp_SkipIslandMission> msg;
};
struct IslandSkipUpdate {};
struct IslandDoubleSpinUpdate {};
struct IslandMissionFinishEvent {
  int type = 0;
};
struct IslandMissionRefreshEvent {};
struct IslandAnimEndEvent {};
struct IslandWheelEndEvent {};
struct NotiffyFlushWheelEvent {};
struct NotiffyShowIslandGuideEvent {
  bool bactive = false;
};
struct NewIslandAwardEvent {
  msg::Sub<PlatEvent::Rsp_NewIslandAward> msg;
};
struct NewIslandPassEvent {
  msg::Sub<PlatEvent::Rsp_IslandPass> msg;
};
struct RspNewNotifyIslandEvent {
  msg::Sub<PlatEvent::Rsp_NewIslandQuest> msg;
};
struct RspOpenIslandStampBagEvent {
  msg::Sub<PlatEvent::Rsp_OpenIslandStampBag> msg;
};
struct RspPassIslandStampRoundEvent {};
struct RspUseIslandWildStampEvent {
  msg::Sub<PlatEvent::Rsp_UseIslandWildStamp> msg;
};
struct Rsp_IslandGearChangeEvent {
  msg::Sub<PlatEvent::Rsp_IslandToolGear> msg;
};
struct QuestUnlockGoldEvent {
  msg::Sub<PlatEvent::Rsp_UnlockGoldPass> msg;
};
struct QuestRankEndEvent {
  msg::Sub<PlatEvent::Rsp_RankCommonEnd> msg;
};
struct QuestHideRankEvent {};
struct RspCollectRankRewardEvent {
  msg::Sub<PlatEvent::Rsp_CollectRankReward> msg;
};
struct ClosePassBuyGuideEvent {};
struct CloseQuestChapterEvent {};
struct NewQuestRookieEndEvent {};
struct RspNotifyQuestRookieEndEvent {};
struct NotifyQuestRookieToolEndEvent {};
