#pragma once
// Events of the inbox.

#include <vector>

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_GetMailGoodsCfg;
struct Rsp_GivingMailRewardInfo;
}  // namespace PlatEvent

namespace basehall {
struct Rsp_GetMailGiving;
struct Rsp_MailRead;
struct Rsp_MailsListMsg;
}  // namespace basehall

// Events about wins in table-wide games.
struct RspGetUserAllSocialWinEvent {};
struct RspNotifySocialWinEvent {};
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
