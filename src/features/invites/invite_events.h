#pragma once
// Events of the invitations.

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_LimitLinkAward;
struct Rsp_LinkInvitAward;
}  // namespace PlatEvent

struct RspLimitLinkAwardEvent {
  msg::Sub<PlatEvent::Rsp_LimitLinkAward> msg;
};
struct NotifyLinkAward {
  msg::Sub<PlatEvent::Rsp_LinkInvitAward> msg;
};
