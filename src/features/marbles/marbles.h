#pragma once

#include "protocol/message.h"

namespace PlatEvent {
struct HolidayCfg;
struct UserHolidayData;
}  // namespace PlatEvent

namespace Marbles {

// None while no holiday runs.
msg::Sub<PlatEvent::HolidayCfg> Holiday();
msg::Sub<PlatEvent::UserHolidayData> Standing();  // the player's

}  // namespace Marbles

void AddMarbleArt();
