#pragma once
// Events that parts of the lobby send to each other, and replies about its timed bonuses.

#include "framework/command.h"
#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_GetAdvertisement;
struct Rsp_ReceiveFixedTimeAward;
struct Rsp_ReceiveFixedTimeAwardCollect;
}  // namespace PlatEvent

struct ControlLobbyEvent {
  bool isShow = false;
};
struct FixedTimeAwardCollectEvent {};
struct UpdateBonusCommandEvent {};
struct RspReceiveFixedTimeAward {
  msg::Sub<PlatEvent::Rsp_ReceiveFixedTimeAward> award;
};
struct RspReceiveFixedTimeAwardCollectEvent {
  msg::Sub<PlatEvent::Rsp_ReceiveFixedTimeAwardCollect> Award;
};
struct RspGetAdvertEvent {
  msg::Sub<PlatEvent::Rsp_GetAdvertisement> msg;
};

// Commands that only send their event.
using ControlLobbyCommand = Publish<ControlLobbyEvent>;
using FixedTimeAwardCollectCommand = Publish<FixedTimeAwardCollectEvent>;
using UpdateBonusCommand = Publish<UpdateBonusCommandEvent>;
