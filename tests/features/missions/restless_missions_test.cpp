// Presses buttons of the missions and their pass at random. The player must always get back to the lobby, with the
// right balance.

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
