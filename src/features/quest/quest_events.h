#pragma once
// Events of the island journey: the server's replies, and news between its panels.

#include "framework/command.h"
#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_IslandAward;
struct Rsp_IslandPass;
struct Rsp_IslandToolGear;
struct Rsp_NewIslandAward;
struct Rsp_NewIslandQuest;
struct Rsp_OpenIslandStampBag;
struct Rsp_SkipIslandMission;
struct Rsp_UnlockGoldPass;
struct Rsp_UseIslandWildStamp;
}  // namespace PlatEvent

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
struct QuestHideRankEvent {};
struct RspNotifyQuestRookieEndEvent {};
struct NotifyQuestRookieToolEndEvent {};

// Commands that only send their event.
using QuestPassInfoCommand = Publish<QuestPassInfoEvent>;
using QuestIslandCommand = Publish<QuestIslandEvent>;
