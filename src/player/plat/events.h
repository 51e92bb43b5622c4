#pragma once
// Events about the player's data after the login.

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_OperClientStatus;
}

struct RspUserDataReadyEvent {};
struct RspOperClientStatusEvent {
  msg::Sub<PlatEvent::Rsp_OperClientStatus> msg;
};
