#pragma once
// Events of the holiday event's marbles.

#include <string>

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_CollectGoldMarbleReward;
struct Rsp_CollectMarbleSpinReward;
struct Rsp_HolidayMarbleChange;
struct Rsp_HolidayMarbleGetMul;
struct Rsp_HolidayMarbleSpin;
struct Rsp_HolidaySendMarble;
struct Rsp_exchangeHolidayStore;
}  // namespace PlatEvent

struct RspHolidayMarbleChangeEvent {
  msg::Sub<PlatEvent::Rsp_HolidayMarbleChange> msg;
};
struct RspHolidayMarbleSpinEvent {
  msg::Sub<PlatEvent::Rsp_HolidayMarbleSpin> msg;
};
struct RspHolidayMarbleGetMulEvent {
  msg::Sub<PlatEvent::Rsp_HolidayMarbleGetMul> msg;
};
struct RspHolidaySendMarbleEvent {
  msg::Sub<PlatEvent::Rsp_HolidaySendMarble> msg;
};
struct RspCollectMarbleSpinRewardEvent {
  msg::Sub<PlatEvent::Rsp_CollectMarbleSpinReward> msg;
};
struct RspCollectGoldMarbleRewardEvent {
  msg::Sub<PlatEvent::Rsp_CollectGoldMarbleReward> msg;
};
struct RspExchangeHolidayStoreEvent {
  msg::Sub<PlatEvent::Rsp_exchangeHolidayStore> msg;
};
struct HalloweenBallTouchEndEvent {
  std::string name;
};
struct HalloweenDoubleMultEvent {};
