// Who presses anything at all in the holiday finds back, and has the coins that the server knows of.

#include "api/panel_ids.h"
#include "restless_player.h"
#include "ui/panels/layer_manager.h"

namespace {

struct RestlessHoliday : RestlessPlayer {};

TEST_F(RestlessHoliday, AlwaysFindsBack) {
  constexpr double kRoundTime = 60;  // game seconds
  Players::newcomer.level = 10;
  ReplaceFile(folder + "/next_events.txt", "signed 2 1 0\nholiday 4\nholiday points 300\nmarbles 50 100\n");
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  game.Until("UIHalloweenMain", 60);
  game.Wait(2);
  for (int round = 0; round < Wanted("ROUNDS", 3); ++round) {
    try {
      for (const double end = Time::RealNow() + kRoundTime; Time::RealNow() < end; DoAnything())
        if (InLobby()) LayerManager::OpenPanel(Define::C_Layer::LayerID::UIHalloweenMain);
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
