#pragma once
// The server's replies and notices about gifts.

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_ColMonthCard;
struct Rsp_CollectAccelUpAward;
struct Rsp_CollectFirstPay;
struct Rsp_NotifyFirstPayHighReissue;
struct Rsp_NotifyFirstPayInfo;
struct Rsp_NotifyUserAccelInfo;
}  // namespace PlatEvent

struct NotiffyCollectFirstPay {
  msg::Sub<PlatEvent::Rsp_CollectFirstPay> msg;
};
struct NotifyFirstPayInfo {
  msg::Sub<PlatEvent::Rsp_NotifyFirstPayInfo> msg;
};
struct NotifyFirstPayHighReissue {
  msg::Sub<PlatEvent::Rsp_NotifyFirstPayHighReissue> msg;
};
struct RspColMonthCardEvent {
  msg::Sub<PlatEvent::Rsp_ColMonthCard> msg;
};
struct RspGetUserMonthCardInfoEvent {};
struct RspCollectAccelUpAwardEvent {
  msg::Sub<PlatEvent::Rsp_CollectAccelUpAward> msg;
};
struct RspNotifyUserAccelInfo {
  msg::Sub<PlatEvent::Rsp_NotifyUserAccelInfo> msg;
};
struct RspGetLimitedTimePackEvent {};
struct RspGetRGPackInfoEvent {};
