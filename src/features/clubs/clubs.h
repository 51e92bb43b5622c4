#pragma once
// Gives the clubs' own code access to the clubs' classes. Other features use only the interfaces of these classes.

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
