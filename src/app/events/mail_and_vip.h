#pragma once
// Sign-in, mail, VIP, lounge and rookie road.

#include "protocol/message.h"

struct RspReceiveSignAward {
  msg::Sub<PlatEvent::Rsp_ReceiveSignAward> info;
};
struct RspCollectVipDailyEvent {
  msg::Sub<PlatEvent::Rsp_CollectVipDaily> msg;
};
struct Rsp_CollectVipLvUpEvent {
  msg::Sub<PlatEvent::Rsp_CollectVipLvUp> msg;
};
struct RspLiftTimeAwardEvent {
  msg::Sub<PlatEvent::Rsp_LiftTimeAward> msg;
};
struct RspLimitLinkAwardEvent {
  msg::Sub<PlatEvent::Rsp_LimitLinkAward> msg;
};
struct NotifyLinkAward {
  msg::Sub<PlatEvent::Rsp_LinkInvitAward> msg;
};
// Wins of table-wide games.
struct RspGetUserAllSocialWinEvent {};
struct RspNotifySocialWinEvent {};
struct RspCollectSocialWinEvent {
  msg::Sub<PlatEvent::Rsp_CollectSocialWin> msg;
};
struct RspAddMailEvent {
  msg::Sub<basehall::Rsp_MailsListMsg> RspMailsListMsg;
};
struct RspDelMailEvent {
  std::vector<int> MailIDs;
};
struct RspMailReadEvent {
  msg::Sub<basehall::Rsp_MailRead> RspMailRead;
};
struct RspGetMailGivingEvent {
  msg::Sub<basehall::Rsp_GetMailGiving> RspGetMailGiving;
};
struct RspGetMailGoodsCfgEvent {
  msg::Sub<PlatEvent::Rsp_GetMailGoodsCfg> msg;
};
struct Rsp_GivingMailRewardInfoEvent {
  msg::Sub<PlatEvent::Rsp_GivingMailRewardInfo> msg;
};
struct OpenEmailCollectEvent {};
struct CloseEmailCollectEvent {};
struct FlushEmailCommunityEvent {};
struct NotifyGetUserLoungeInfo {};
struct NotifyCloseBuildPopEvent {};
struct CloseRooikeRooadEvent {
  msg::Sub<PlatEvent::UserNoviceRoadCfg> cfg;
  int lv = 0;
  int pluginID = 0;
};
