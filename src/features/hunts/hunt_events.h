#pragma once
// Events of the world hunt and the 3D extra bet.

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_CollectRisingSpin;
struct Rsp_HuntPtAddNew;
struct Rsp_OpenHuntTreasure;
struct Rsp_RisingFortuneSpin;
}  // namespace PlatEvent

struct RspHuntPointAddEvent {
  msg::Sub<PlatEvent::Rsp_HuntPtAddNew> msg;
};
struct RspOpenHuntTreasureEvent {
  msg::Sub<PlatEvent::Rsp_OpenHuntTreasure> msg;
};
struct RspChangeHuntSwitchEvent {
  int open = 0;
  int type = 0;
};
struct RspCheckOpenHuntLuckEvent {
  int extraCost = 0;
};
struct ThreeDExtraBetCollectEvent {
  msg::Sub<PlatEvent::Rsp_CollectRisingSpin> msg;
};
struct ThreeDExtraBetSlotEvent {
  msg::Sub<PlatEvent::Rsp_RisingFortuneSpin> msg;
};
struct FlushThreeDPointEvent {};
