// A player who logs in after another one finds nothing that belongs to the previous player.

#include "api/account.h"
#include "api/constants.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/machine.h"
#include "api/panels/game.h"
#include "api/service_locator.h"
#include "framework/ui_kit.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "protocol/PlatData/rewards.msg.h"
#include "spin_once.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/unseen_rewards.h"
#include "words_in.h"

struct AnotherPlayer : GameFixture {
  void LogInAs(const std::string& player) {
    SetGuest(player);
    // today's rewards of the calendar are collected already, so the calendar doesn't open
    TriggerEvents("signed 2 1 0\n");
    game.Tap("BtnLater");
    game.Until("GameEntry_1000", 60);
    game.Wait(5);
  }
  void Close(const char* panel) {
    LayerManager::FindPanel(panel)->CloseSelf();
    game.Gone(panel);
  }
  void SeesTheLeaguesGuide() {
    System<ILobbySystem>()->GoToGuide(Define::C_UILobby::LobbyBtnIDEnum::Rank);
    game.Until("UIGuideRank");
    Close("UIGuideRank");
    Close("UIRank");
  }
  std::string ValueOfTheFirstPack() {
    game.Tap("BtnBuy");
    game.Until("UILobbyShop");
    game.Wait(1);
    const std::string value = game.Text("ShopItem/totalmult");
    Close("UILobbyShop");
    return value;
  }
};

TEST_F(AnotherPlayer, HasOwnBetsPricesAndGuides) {
  Player::newcomer.level = 60;
  LogIn();
  game.Until("GameEntry_1000");
  SeesTheLeaguesGuide();
  const std::string value = ValueOfTheFirstPack();
  ForceLosingSpins();
  game.Tap("GameEntry_1000/BtnEntry");
  game.Until("ButtonSpin", 60);
  TriggerEvents("lounge 36\n");  // gives the player a lounge card, which would be announced after the next spin
  game.Wait(3);
  LogOut();

  Player::newcomer.level = 30;
  LogInAs("654321");
  EXPECT_EQ(ValueOfTheFirstPack(), value);
  SeesTheLeaguesGuide();
  game.Wait(1);
  game.Tap("GameEntry_1000/BtnEntry");
  game.Until("ButtonSpin", 60);
  SpinOnce(game);
  EXPECT_FALSE(LayerManager::FindPanel("UIGuideAddBet")) << "this isn't the first time with this largest bet";
  EXPECT_FALSE(LayerManager::FindPanel("UILoungeFull")) << "the card belongs to the other player";
}

// The previous player logged out on a page that was opened from the lobby, after a visit to a machine.
TEST_F(AnotherPlayer, SeesNoPopUpOfThePreviousPlayer) {
  Player::newcomer.level = 60;
  EnterAMachine("");
  System<IMachineSystem>()->ReqLeaveTable(false);
  game.Until("GameEntry_1000");
  game.Gone("UILoadingTable");
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UISet);
  game.Wait(3);
  LogOut();
  LogInAs("654321");
  EXPECT_FALSE(LayerManager::FindPanel("UIGrowthFundMain"));
}

TEST_F(AnotherPlayer, GetsARandomPictureToo) {
  const auto picture = [] { return std::stoi(Model<IAccountModel>()->PicUrl()); };
  LogIn();
  game.Until("GameEntry_1000");
  EXPECT_GE(picture(), Define::C_Common::CommonHeadID_MIN);
  LogOut();
  LogInAs("654321");
  EXPECT_GE(picture(), Define::C_Common::CommonHeadID_MIN);
}

// The first player's prize is still in the queue of pop-ups when the second player logs in. Only the second player's
// own prize may be shown.
TEST_F(AnotherPlayer, SeesThePrizeOfTheRightPlayer) {
  LogIn();
  game.Until("GameEntry_1000");
  LogOut();
  LogInAs("654321");
  UnseenRewards::Keep("PYRAMID", PlatEvent::RewardInfo{.coin = 5000});
  LogOut();
  LogInAs("123456");
  UnseenRewards::Show("PYRAMID", PlatEvent::RewardInfo{.coin = 7000}, *UIKit::Root().node).Detach();
  LogOut();
  LogInAs("654321");
  EXPECT_EQ(WordsIn(game, "UIAward"), "PYRAMID, COLLECT, 5,000,000");
}
