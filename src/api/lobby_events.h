#pragma once
// Events that parts of the lobby send to each other, and replies about its timed bonuses.

#include "framework/command.h"
#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_GetAdvertisement;
}

struct ControlLobbyEvent {
  bool isShow = false;
};
struct RspGetAdvertEvent {
  msg::Sub<PlatEvent::Rsp_GetAdvertisement> msg;
};
