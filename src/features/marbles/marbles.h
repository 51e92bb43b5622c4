#pragma once

#include "protocol/message.h"

namespace PlatEvent {
struct HolidayCfg;
struct UserHolidayData;
}  // namespace PlatEvent

namespace Marbles {

// The holiday's configuration, and the player's progress. Both are null while no holiday runs.
msg::Sub<PlatEvent::HolidayCfg> Holiday();
msg::Sub<const PlatEvent::UserHolidayData> PlayerData();

}  // namespace Marbles

void AddMarbleArt();
