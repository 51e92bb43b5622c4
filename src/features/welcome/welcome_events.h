#pragma once
// Events of the tasks for new players.

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_CollectNewbieMF;
}

struct RspCollectNewbieMFEvent {
  msg::Sub<PlatEvent::Rsp_CollectNewbieMF> msg;
};
