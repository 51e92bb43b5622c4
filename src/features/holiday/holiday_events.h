#pragma once
// Events of the holiday event.

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_CollectHolidayFree;
struct Rsp_HolidayDataChange;
struct Rsp_SpinOutHolidayPassExp;
}  // namespace PlatEvent

struct RspHolidayDataChangeEvent {
  msg::Sub<PlatEvent::Rsp_HolidayDataChange> msg;
};
struct RspCollectHolidayFreeEvent {
  msg::Sub<PlatEvent::Rsp_CollectHolidayFree> msg;
};
struct RspSpinOutHolidayPassExpEvent {
  msg::Sub<PlatEvent::Rsp_SpinOutHolidayPassExp> msg;
};
struct HalloweenPassBuyCollectEvent {};
