#pragma once
// The clubs' own parts, as their views need them.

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
msg::Sub<PlatEvent::ClubCfg> Cfg();  // none before the login

}  // namespace Clubs
