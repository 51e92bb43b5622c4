// Who presses anything at all in the missions and their pass finds back, and has the coins that the server knows of.

#include "api/mission.h"
#include "restless_player.h"

namespace {

struct RestlessMissions : RestlessPlayer {};

TEST_F(RestlessMissions, AlwaysFindsBack) {
  int page = 0;
  AlwaysFindsBackFrom(
      {.events = "missions 4\nmissions week 1\nmissions stars 100\n", .lobby = "Mission", .open = [&page] {
         GameApp::Interface().GetSystem<IMissionSystem>()->OpenMission(page++ % 3 == 2 ? PointMissionID::Daily
                                                                                       : PointMissionID::None);
       }});
}

}  // namespace
