#pragma once
// Events of the VIP levels.

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_CollectVipDaily;
struct Rsp_CollectVipLvUp;
}  // namespace PlatEvent

struct RspCollectVipDailyEvent {
  msg::Sub<PlatEvent::Rsp_CollectVipDaily> msg;
};
struct Rsp_CollectVipLvUpEvent {
  msg::Sub<PlatEvent::Rsp_CollectVipLvUp> msg;
};
