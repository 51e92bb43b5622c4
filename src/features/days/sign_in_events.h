#pragma once
// Events of the daily sign-in.

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_ReceiveSignAward;
}

struct RspReceiveSignAward {
  msg::Sub<PlatEvent::Rsp_ReceiveSignAward> info;
};
