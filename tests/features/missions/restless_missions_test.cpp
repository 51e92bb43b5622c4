// Who presses anything at all in the missions and their pass finds back, and has the coins that the server knows of.

#include "api/mission.h"
#include "restless_player.h"

namespace {

struct RestlessMissions : RestlessPlayer {};

TEST_F(RestlessMissions, AlwaysFindsBack) {
  constexpr double kRoundTime = 60;  // game seconds
  ReplaceFile(folder + "/next_events.txt", "signed 2 1 0\nmissions 4\nmissions week 1\nmissions stars 100\n");
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  game.Until("Mission", 60);
  game.Wait(2);
  int page = 0;
  for (int round = 0; round < Wanted("ROUNDS", 3); ++round) {
    try {
      for (const double end = Time::RealNow() + kRoundTime; Time::RealNow() < end; DoAnything())
        if (InLobby())
          GameApp::Interface().GetSystem<IMissionSystem>()->OpenMission(page++ % 3 == 2 ? PointMissionID::Daily
                                                                                        : PointMissionID::None);
      ASSERT_TRUE(GetsToTheLobby()) << Told();
      game.Wait(5);
      ASSERT_TRUE(GetsToTheLobby()) << Told();
      ASSERT_EQ(GameApp::Interface().GetModel<IUserModel>()->Gold(), AtGateway()) << Story();
      game.Expect("GlodValue", Written(AtGateway()));
    } catch (const std::exception& error) {
      FAIL() << error.what() << "\n" << Told();
    }
    std::erase_if(failures, [](const std::string& failure) { return failure.find("gateway: ") != failure.npos; });
    ASSERT_EQ(failures, std::vector<std::string>{}) << Story();
  }
}

}  // namespace
