#pragma once
// Events of the treasure hunt.

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_OpenCorTreasureChest;
}

struct RspOpenCorTreasureChestEvent {
  msg::Sub<PlatEvent::Rsp_OpenCorTreasureChest> msg;
};
