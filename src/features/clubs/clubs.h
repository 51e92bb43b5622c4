#pragma once
// Returns the clubs' model, system and network as their classes. Other features only know the interfaces.

#include "features/clubs/club_model.h"
#include "features/clubs/club_net.h"
#include "features/clubs/club_system.h"

namespace PlatEvent {
struct ClubCfg;
}

namespace Clubs {

ClubModel& Model();
ClubSystem& System();
ClubNet& Net();
msg::Sub<PlatEvent::ClubCfg> Cfg();  // null before the login

}  // namespace Clubs
