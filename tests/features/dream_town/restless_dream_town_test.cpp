// Who presses anything at all in the dream town finds back, and has the coins that the server knows of.

#include "api/panel_ids.h"
#include "restless_player.h"
#include "ui/panels/layer_manager.h"

namespace {

struct RestlessBuilder : RestlessPlayer, testing::WithParamInterface<const char*> {
  RestlessBuilder() { Players::newcomer.level = 30; }
};

TEST_P(RestlessBuilder, AlwaysFindsBack) {
  constexpr double kRoundTime = 60;  // game seconds
  ReplaceFile(folder + "/next_events.txt",
              std::string("signed 2 1 0\nlounge 36\ndream box 1 60\ndream box 5 9\ndream past 3\n") + GetParam());
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  game.Until("Challenge_Merge", 60);
  game.Wait(2);
  for (int round = 0; round < Wanted("ROUNDS", 3); ++round) {
    try {
      for (const double end = Time::RealNow() + kRoundTime; Time::RealNow() < end; DoAnything())
        if (InLobby()) LayerManager::OpenPanel(Define::C_Layer::LayerID::UIBuildDreamMain);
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
INSTANTIATE_TEST_SUITE_P(Each, RestlessBuilder, testing::Values("dream near\n", "dream rank 40\n", "dream ends 90\n"));

}  // namespace
