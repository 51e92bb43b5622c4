// Who presses anything at all at the marble table finds back, can still play, and has the coins that the server knows
// of.

#include "api/panel_ids.h"
#include "api/seasonal.h"
#include "restless_player.h"
#include "ui/panels/layer_manager.h"

namespace {

struct RestlessMarbles : RestlessPlayer {};

TEST_F(RestlessMarbles, AlwaysFindsBack) {
  constexpr double kRoundTime = 60;  // game seconds
  ReplaceFile(folder + "/next_events.txt", "signed 2 1 0\nholiday 1\nmarbles 500 300\n");
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  game.Until("Mission", 60);
  game.Wait(2);
  for (int round = 0; round < Wanted("ROUNDS", 3); ++round) {
    try {
      for (const double end = Time::RealNow() + kRoundTime; Time::RealNow() < end; DoAnything())
        if (InLobby()) LayerManager::OpenPanel(Define::C_Layer::LayerID::UIHalloweenMarble);
      ASSERT_TRUE(GetsToTheLobby()) << Told();
      game.Wait(5);
      ASSERT_TRUE(GetsToTheLobby()) << Told();
      ASSERT_EQ(GameApp::Interface().GetModel<IUserModel>()->Gold(), AtGateway()) << Story();
      game.Expect("GlodValue", Written(AtGateway()));
      if (!GameApp::Interface().GetSystem<IHalloweenSystem>()->CheckIsShow()) continue;  // days have gone by
      LayerManager::OpenPanel(Define::C_Layer::LayerID::UIHalloweenMarble);
      game.Until([this] { return game.Find("btn_spin").Get<Button>()->Usable(); }, 20);
      game.Tap("UIHalloweenMarble/btn_close");
    } catch (const std::exception& error) {
      FAIL() << error.what() << "\n" << Told();
    }
    std::erase_if(failures, [](const std::string& failure) { return failure.find("gateway: ") != failure.npos; });
    ASSERT_EQ(failures, std::vector<std::string>{}) << Story();
  }
}

}  // namespace
