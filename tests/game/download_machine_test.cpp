// Machines that aren't downloaded yet.

#include "api/game_app.h"
#include "api/hunts.h"
#include "api/payments.h"
#include "api/shop.h"
#include "base/files/file_io.h"
#include "engine/folders.h"
#include "features/hunts/panel_ids.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "gateway/stand_in.h"
#include "startup/base_config_manager.h"
#include "ui/panels/layer_manager.h"

namespace {

void OfferMachine(const std::string& number) {
  const std::string modules = Folders::Data() + "/modules", art = modules + "/" + number + "/machine/art";
  Files::MakeFolderOf(art);
  Files::Write(art, std::string(3 << 20, 'x'));
  OfferModules(modules);
}

TEST_F(GameFixture, APressedMachineIsDownloadedAndOpens) {
  OfferMachine("10000");
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  game.Until("GameEntry_1000/nLabel4");
  game.Wait(0.1);  // until the machine's button stands still: banners that open above it push it down
  game.Tap("GameEntry_1000");
  game.Until("UILobbyXZTip/lProgress");
  const Rect place = game.Find("UILobbyXZTip/spDi").WorldRect(), coin = game.Find("UILobbyXZTip/spHot").WorldRect();
  EXPECT_TRUE(place.Contains(coin.Center()) && place.width > coin.width) << "the coin that fills has left its place";
  game.Until("ButtonSpin");
  EXPECT_EQ(Files::Read(Folders::Persistent() + "/AssetBundles/Android/machine/art").size(), 3u << 20);
}

// Free games of the world hunt are played in machine 10070, which opens at login. Here, this machine can't be
// downloaded.
TEST_F(GameFixture, StartsInTheLobbyIfTheHuntsMachineCannotBeDownloaded) {
  OfferMachine("10070");
  BaseConfigManager::Instance().XzPath = "http://127.0.0.1:1";  // no server listens at this address
  Player::newcomer.level = 30;
  LogIn("hunt games 2 8\n");
  game.Until("UINetTip", 60);
  game.Tap("UINetTip/btnSure");
  game.Until("GameEntry_1000", 60);
  EXPECT_FALSE(game.Sees("UILoadingFeatureTable"));
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIWorldHuntMain);
  game.Until("UIWorldHuntMain/BtnStart");
}

TEST_F(GameFixture, APurchaseDuringADownloadIsShownAfterwards) {
  OfferMachine("10070");
  LogIn("vip 4 8000\n");
  game.Until("GameEntry_1000");
  game.Wait(2);
  const Ref<IShopSystem> shop = GameApp::Interface().GetSystem<IShopSystem>();
  GameApp::Interface().GetSystem<IPayments>()->BuyShopItem(shop->GetShopInfo(339), "Store", 200010);
  GameApp::Interface().GetSystem<IWorldHuntSystem>()->OpenHuntTheme(1070);
  for (const char* const way : {"UILoadingFeatureTable", "UILoadingTable"}) game.Gone(way);
  CollectAward();
}

}  // namespace
