// Who presses anything at all in the missions and their pass finds back, and has the coins that the server knows of.

#include "api/mission.h"
#include "restless_player.h"

namespace {

struct RestlessMissions : RestlessPlayer {};

TEST_F(RestlessMissions, AlwaysFindsBack) {
  int page = 0;
  // When the line is cut amid COLLECT he may press it again, and is told that he has it already.
  AlwaysFindsBackFrom({.events = "missions 4\nmissions week 1\nmissions stars 100\n",
                       .lobby = "Mission",
                       .open =
                           [&page] {
                             GameApp::Interface().GetSystem<IMissionSystem>()->OpenMission(
                                 page++ % 3 == 2 ? PointMissionID::Daily : PointMissionID::None);
                           },
                       .harmless = {R"("cmd": 20017, "code": 2 )"}});
}

}  // namespace
