#pragma once
// Events of the road of features for new players.

#include "protocol/message.h"

namespace PlatEvent {
struct UserNoviceRoadCfg;
}

struct CloseRooikeRooadEvent {
  msg::Sub<PlatEvent::UserNoviceRoadCfg> cfg;
  int lv = 0;
  int pluginID = 0;
};
