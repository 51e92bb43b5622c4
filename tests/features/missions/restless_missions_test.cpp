// A random player presses anything in the missions and their pass. The way back to the lobby must stay open, and the
// game must show the balance that the server has.

#include "api/mission.h"
#include "monkey_player.h"

namespace {

struct RestlessMissions : MonkeyPlayer {};

TEST_F(RestlessMissions, AlwaysFindsBack) {
  int page = 0;
  AlwaysFindsBackFrom(
      {.events = "missions 4\nmissions week 1\nmissions stars 100\n", .lobby = "Mission", .open = [&page] {
         GameApp::Interface().GetSystem<IMissionSystem>()->OpenMission(page++ % 3 == 2 ? PointMissionID::Daily
                                                                                       : PointMissionID::None);
       }});
}

}  // namespace
