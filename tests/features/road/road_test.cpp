#include "api/game_app.h"
#include "api/guide.h"
#include "api/user.h"
#include "engine/folders.h"
#include "features/road/panel_ids.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "protocol/PlatData/road.msg.h"
#include "ui/panels/layer_manager.h"

namespace {

struct Road : WholeGame {
  void Enter(const std::string& events) {
    Player::newcomer.coins = 10'000'000;
    Player::newcomer.clientSt |= 0xf << 16;  // he knows the gems
    EnterAMachine(events);
  }
  void DeclineTheHunt() {
    game.Until("UIRookieUnLock", 20);
    EXPECT_EQ(game.Text("lName"), "World Hunt");
    game.Wait(0.5);
    game.Tap("UIRookieUnLock/BtnClose");
    game.Gone("UIRookieRoad");
    game.Wait(3);
    EXPECT_FALSE(game.Sees("UIWorldHuntThemeTip"));  // he has said no
  }
  void SpinsOn() {
    const std::int64_t before = GameApp::Interface().GetModel<IUserModel>()->Gold();
    game.Tap("ButtonSpin");
    game.Wait(3);
    EXPECT_LT(GameApp::Interface().GetModel<IUserModel>()->Gold(), before);
    EXPECT_EQ(failures, std::vector<std::string>{});
  }
};

TEST_F(Road, ANewFeatureIsShownAndThePlayerSpinsOn) {
  Enter("road 5\n");
  game.Tap("ButtonSpin");
  DeclineTheHunt();
  SpinsOn();
  game.Tap("UIThemeTool/Arrow");
  game.Wait(1);
  EXPECT_EQ(game.Text("UIRookieTool/FillText"), "5/6");
}

TEST_F(Road, AStepThatWasPassedAtOnceIsToldAndLedInto) {
  Enter("road 10\nlevels 2\n");
  game.Tap("ButtonSpin");
  game.Until("UINewsPlate/lWords", 20);
  game.Tap("UINewsPlate/Plate");
  game.Until("UIPiggyBankGuide");
  game.Wait(0.5);
  game.Tap("UIPiggyBankGuide/Button");
  game.Until("UIPiggyBankFullGuide");
  game.Wait(0.5);
  game.Tap("UIPiggyBankFullGuide/Button");
  game.Gone("UIPiggyBankFullGuide");
  game.Tap("UILobbyShop/btn_close");
  game.Gone("UILobbyShop");
  game.Wait(1);
  SpinsOn();
  game.Tap("UIThemeTool/Arrow");
  game.Wait(1);
  EXPECT_EQ(game.Text("UIRookieTool/FillText").substr(0, 3), "11/") << "on to the next one";
}

// What it brings would be lost with it.
TEST_F(Road, AStepThatHeHasNotSeenComesAfterTheNextLoginAndTheOneAfterItNotAtOnce) {
  Enter("road 5\nlevels 2\n");
  game.Tap("ButtonSpin");
  game.Until("UIRookieRoad", 20);
  LogOut();
  std::string spins;
  for (int spin = 0; spin < 13; ++spin) spins += "nothing\n";
  ReplaceFile(Folders::Persistent() + "/next_spins.txt", spins);
  game.Tap("BtnLater");
  game.Until("GameEntry_1000");
  game.Wait(2);
  game.Tap("GameEntry_1000/BtnEntry");
  game.Gone("UILoadingTable");
  game.Until("ButtonSpin");
  game.Wait(1);
  game.Tap("ButtonSpin");
  DeclineTheHunt();
  for (int spin = 0; spin < 12; ++spin) {
    game.Tap("ButtonSpin");
    game.Wait(6);
    EXPECT_FALSE(game.Sees("UIRookieRoad"));
  }
}

TEST_F(Road, AFeatureThatNeedsNoGuideIsANoteBelowTheTurningReels) {
  Enter("road 7\n");
  game.Tap("ButtonSpin");
  game.Until("UINewsPlate/lWords", 20);
  EXPECT_FALSE(game.Sees("UIRookieRoad"));
  SpinsOn();
  ASSERT_TRUE(game.Sees("UINewsPlate/lWords"));
  game.Tap("UINewsPlate/Plate");
  game.Until("UIMergeMain");
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Road, IsOnlyShownForAFeatureThatItHasNoLonger) {
  Enter("");
  const UIRookieRoadData gone{.needAnim = true, .cfg = PlatEvent::UserNoviceRoadCfg{.pluginID = 4711}};
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIRookieRoad, gone);
  game.Until("UIRookieRoad/CloseBtn");
  game.Wait(1);
  game.Tap("UIRookieRoad/CloseBtn");
  game.Gone("UIRookieRoad");
  SpinsOn();
}

}  // namespace
