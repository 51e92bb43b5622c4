#include "../game_fixture.h"
#include "api/bets.h"
#include "api/game_app.h"
#include "api/user.h"
#include "engine/folders.h"
#include "gateway/player.h"
#include "slot/board/slot_game.h"

namespace {

std::string Shown() {
  std::string shown;
  for (const Ref<UISGReel>& reel : SlotGame::instance->Reels)
    for (int row = 0; row < 3; ++row) shown += std::to_string(reel->ValueAt(reel->TransformAwardIndex(row))) + " ";
  return shown;
}

// The game shows more coins than the player has on the server. So the server refuses the spin.
TEST_F(GameFixture, ARefusedSpinLandsOnWhatWasShownBeforeIt) {
  Player::newcomer.level = 30;  // allows the bet below
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  game.Until("GameEntry_1000/BtnEntry");
  game.Tap("GameEntry_1000/BtnEntry");
  game.Until("ButtonSpin");
  game.Wait(3);
  ReplaceFile(Folders::Persistent() + "/next_spins.txt", "nothing\nnothing\nnothing\nnothing\nnothing\n");
  TriggerEvents("missions 1\n");
  const auto user = GameApp::Interface().GetModel<IUserModel>();
  const auto bets = GameApp::Interface().GetSystem<IBetSystem>();
  bets->SetCurBet(300000, false);
  for (int i = 0; i < 5 && user->Gold() >= 300000; ++i) {
    game.Tap("ButtonSpin");
    game.Wait(6);
    game.Until([] { return !SlotGame::instance->InSpin; });  // the spin takes longer if two scatters have landed
  }
  ASSERT_LT(user->Gold(), 300000);
  game.Until("UILobbyShop");
  game.Wait(1);
  game.Tap("UILobbyShop/btn_close");
  game.Gone("UILobbyShop");
  game.Wait(1);
  bets->SetCurBet(300000, false);  // the game had lowered the bet, because the balance was too small
  game.Wait(1);
  const std::string before = Shown();

  user->Gold(1000000);
  game.Tap("ButtonSpin");
  game.Wait(0.05);
  EXPECT_TRUE(SlotGame::instance->InSpin);
  game.Wait(1);
  EXPECT_FALSE(SlotGame::instance->InSpin);
  EXPECT_EQ(Shown(), before);
  game.Wait(0.1);
  EXPECT_TRUE(SlotGame::instance->Spinable());
}

}  // namespace
