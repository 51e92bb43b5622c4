// Whatever the player presses in the missions and their pass, the way back to the lobby stays open, and the game has
// the server's balance.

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
