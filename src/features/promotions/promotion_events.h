#pragma once
// Events of the promotions.

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_NotifyUserActiveInfo;
struct Rsp_RefreshActive;
}  // namespace PlatEvent

struct CLevelActiveRefresh {
  msg::Sub<PlatEvent::Rsp_RefreshActive> msg;
};
struct CLevelUserInfo {
  msg::Sub<PlatEvent::Rsp_NotifyUserActiveInfo> msg;
};
