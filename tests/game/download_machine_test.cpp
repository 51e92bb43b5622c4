// A machine that is not on the device yet.

#include "base/files/file_io.h"
#include "engine/folders.h"
#include "features/hunts/panel_ids.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "gateway/stand_in.h"
#include "startup/base_config_manager.h"
#include "ui/panels/layer_manager.h"

namespace {

TEST_F(WholeGame, APressedMachineIsDownloadedAndOpens) {
  const std::string modules = Folders::Data() + "/modules", art = modules + "/10000/machine/art";
  Files::MakeFolderOf(art);
  Files::Write(art, std::string(3 << 20, 'x'));
  OfferModules(modules);
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  game.Until("GameEntry_1000/nLabel4");
  game.Wait(0.1);  // the banners above it push it down
  game.Tap("GameEntry_1000");
  game.Until("UILobbyXZTip/lProgress");
  game.Until("ButtonSpin");
  EXPECT_EQ(Files::Read(Folders::Persistent() + "/AssetBundles/Android/machine/art").size(), 3u << 20);
}

// They have led him into the machine of the hunt at the login.
TEST_F(WholeGame, WhoseFreeGamesCannotBeDownloadedGetsIntoTheLobby) {
  const std::string modules = Folders::Data() + "/modules", art = modules + "/10070/machine/art";
  Files::MakeFolderOf(art);
  Files::Write(art, std::string(3 << 20, 'x'));
  OfferModules(modules);
  BaseConfigManager::Instance().XzPath = "http://127.0.0.1:1";  // nobody answers there
  Player::newcomer.level = 30;
  LogIn("hunt games 2 8\n");
  game.Until("UINetTip", 60);
  game.Tap("UINetTip/btnSure");
  game.Until("GameEntry_1000", 60);
  EXPECT_FALSE(game.Sees("UILoadingFeatureTable"));
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIWorldHuntMain);
  game.Until("UIWorldHuntMain/BtnStart");
}

}  // namespace
