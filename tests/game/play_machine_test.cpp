#include "api/game_app.h"
#include "api/machine.h"
#include "api/slot.h"
#include "api/user.h"
#include "base/time_units.h"
#include "engine/application.h"
#include "engine/folders.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "sdk/modules/gfw_table.h"
#include "slot/net/slot_game_net.h"
#include "ui/panels/layer_manager.h"

TEST_F(GameFixture, PlaysAtTheGatewaysMachines) {
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  game.Gone("UILogin");
  game.Wait(1);

  SlotGameNet net;
  net.SetArchitecture(GameApp::Interface());
  net.Init();
  SlotGameNet::Instance = &net;
  BaseModule::Module<GFW_Table>().ReqEnterTable(1000, true, -1, -1, -1, 0, "");
  game.Wait(0.2);
  net.Register();
  game.Wait(0.2);
  const auto slot = GameApp::Interface().GetModel<ISlotGameModel>();
  const auto user = GameApp::Interface().GetModel<IUserModel>();
  ASSERT_TRUE(slot->SpinResult);
  EXPECT_EQ(slot->DefaultBet, 30000);

  ASSERT_TRUE(ReplaceFile(Folders::Persistent() + "/next_spins.txt", "win 5\nfree game\n"));
  int freeSpins = 0, collected = 0;
  for (int i = 0; i < 30 || slot->HasFreeGame; ++i) {
    net.ReqCommonSpin(10000, 1, false);
    game.Wait(0.1);
    ASSERT_TRUE(slot->SpinResult);
    const Slot2::Rsp_Spin& spin = *slot->SpinResult;
    if (spin.curFeature == 1) {
      // the balance is higher if the player has reached a new level
      EXPECT_GE(user->Gold(), spin.coin + spin.themeInfo->ngWin);
    } else {
      ++freeSpins;
    }
    if (i == 0) EXPECT_GE(*spin.themeInfo->ngWin, 50000);
    if (i == 1) EXPECT_TRUE(slot->HasFreeGame);
    if (!slot->HasFreeGame || slot->FreeGame->freeSpins > 0) continue;
    net.ReqCollectCoin(0, [&](const Slot2::Rsp_CollectCoin&) { ++collected; });
    game.Wait(0.1);
  }
  EXPECT_GE(freeSpins, 8);
  EXPECT_GE(collected, 1);
}

TEST_F(GameFixture, TheLobbyShowsAllCoinsAfterATurnThatWasLeft) {
  EnterAMachine("");
  const auto user = GameApp::Interface().GetModel<IUserModel>();
  for (const double moment : {0.5, 2.0, 3.0, 4.0}) {
    SCOPED_TRACE("left after " + std::to_string(moment));
    ReplaceFile(Folders::Persistent() + "/next_spins.txt", "win 2\n");
    game.Tap("ButtonSpin");
    game.Wait(moment);
    GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
    game.Until("GameEntry_1000");
    game.Gone("UILoadingTable");
    // Hides five coins, as if a page had closed before showing them. The lobby must add these coins to the shown
    // balance.
    user->HideCoins(5);
    game.Until([&] { return user->VisibleGold() == user->Gold(); }, 10);
    game.Tap("GameEntry_1000/BtnEntry");
    game.Until("ButtonSpin");
    game.Wait(2);
  }
}

// The player minimises the window in the evening, and opens it again on the next day.
TEST_F(GameFixture, TheNextDayNeedsANewLogin) {
  constexpr std::int64_t kNight = 8 * kHourMillis;
  EnterAMachine("midnight 60\n");
  Application::SetPaused(true);
  Time::SetWallMillis(Time::WallMillis() + kNight);
  Application::SetPaused(false);
  game.Until("UINetTip", 5);
  game.Tap("UINetTip/btnSure");
  game.Until("BtnLater");
}

TEST_F(GameFixture, AMachineThatWasLeftWhileLoadingCanBeEnteredAgain) {
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  for (double moment = 0; moment < 2.5; moment += 1 / 60.0) {
    SCOPED_TRACE("left after " + std::to_string(moment));
    game.Until("GameEntry_1000", 60);
    game.Gone("UILoadingTable");
    game.Wait(2);
    game.Tap("GameEntry_1000/BtnEntry");
    game.Wait(moment);
    GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
    game.Wait(3);
  }
  game.Until("GameEntry_1000", 60);
  game.Gone("UILoadingTable");
  game.Tap("GameEntry_1000/BtnEntry");
  game.Until("ButtonSpin", 60);
}
