#include "api/game_app.h"
#include "api/guide.h"
#include "api/slot.h"
#include "api/user.h"
#include "engine/folders.h"
#include "engine/ui.h"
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
  static void WinNothing(int spins) {
    std::string wishes;
    while (spins-- > 0) wishes += "nothing\n";
    ReplaceFile(Folders::Persistent() + "/next_spins.txt", wishes);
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
  WinNothing(13);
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

TEST_F(Road, StandsWhereHeIsAndLeavesOutWhereHeHasBeen) {
  Enter("road 5\nlevels 3\n");
  game.Tap("ButtonSpin");
  game.Until("UIRookieUnLock", 20);
  const Node& road = *LayerManager::FindPanel("UIRookieRoad")->node;
  const auto& signs = road.FindDeep("Way")->Children();
  const auto his = std::ranges::find_if(signs, [](const Node* sign) {
    const Node* const level = sign->FindDeep("lv");
    return level && level->Get<Text>()->GetText() == "7";
  });
  ASSERT_NE(his, signs.end());
  EXPECT_EQ(road.FindDeep("User")->anchoredPosition.y, (*his)->anchoredPosition.y);
  DeclineTheHunt();
  LayerManager::OpenPanel(Define::C_Layer::PanelId("UIMergeMain"));
  game.Until("UIMergeMain");
  LayerManager::FindPanel("UIMergeMain")->CloseSelf();
  game.Gone("UIMergeMain");
  WinNothing(12);
  for (int spin = 0; spin < 12; ++spin) {
    game.Tap("ButtonSpin");
    game.Wait(6);
    EXPECT_FALSE(game.Sees("UINewsPlate/lName") && game.Text("UINewsPlate/lName") == "Merge Game");
  }
}

TEST_F(Road, WhatWaitsForAutomaticPlayComesWhenHeStopsItBetweenTwoSpins) {
  Enter("road 5\n");
  PlayByItself();
  game.Until("UINewsPlate/lWords", 20);
  game.Until([] { return !GameApp::Interface().GetModel<ISlotGameModel>()->IsInTurn(); });
  const std::int64_t before = GameApp::Interface().GetModel<IUserModel>()->Gold();
  game.Tap("ButtonStop");
  game.Until("UIRookieUnLock");
  EXPECT_EQ(GameApp::Interface().GetModel<IUserModel>()->Gold(), before);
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
