// Who presses anything at all on his bingo cards finds back, and has the coins that the server knows of.

#include "api/mail.h"
#include "api/panel_ids.h"
#include "restless_player.h"
#include "ui/panels/layer_manager.h"

namespace {

struct RestlessBingo : RestlessPlayer {};

TEST_F(RestlessBingo, AlwaysFindsBack) {
  constexpr double kRoundTime = 90;  // game seconds
  ReplaceFile(folder + "/next_events.txt", "signed 2 1 0\nbingo card 3\nbingo card 12\n");
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  game.Until("BtnMail", 60);
  game.Wait(2);
  for (int round = 0; round < Wanted("ROUNDS", 3); ++round) {
    try {
      for (const double end = Time::RealNow() + kRoundTime; Time::RealNow() < end; DoAnything())
        if (InLobby() && !game.Sees("UIEmail")) LayerManager::OpenPanel(Define::C_Layer::LayerID::UIEmail);
      ASSERT_TRUE(GetsToTheLobby()) << Told();
      game.Wait(5);
      ASSERT_TRUE(GetsToTheLobby()) << Told();
      ASSERT_EQ(GameApp::Interface().GetModel<IUserModel>()->Gold(), AtGateway()) << Story();
      game.Expect("GlodValue", Written(AtGateway()));
      ReplaceFile(folder + "/next_events.txt", "bingo card 6\n");
    } catch (const std::exception& error) {
      FAIL() << error.what() << "\n" << Told();
    }
    std::erase_if(failures, [](const std::string& failure) { return failure.find("gateway: ") != failure.npos; });
    ASSERT_EQ(failures, std::vector<std::string>{}) << Story();
  }
}

}  // namespace
