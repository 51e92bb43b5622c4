// A wheel that turns only after a press on its own button.

#include "gateway/player.h"
#include "machine_fixture.h"

struct WaitingWheel_10025 : MachineFixture {
  WaitingWheel_10025() : MachineFixture("1025") {}
};

TEST_F(WaitingWheel_10025, TurnsOnlyByItsOwnButton) {
  constexpr double kWaitTime = 30;
  Wish("wheel 21 2\n");
  game.Tap("ButtonSpin");
  game.Until("ButtonWheel", 60);
  game.Wait(3);
  game.Tap("ButtonStop");
  game.Wait(kWaitTime);
  EXPECT_TRUE(game.Sees("ButtonWheel"));
  game.Tap("ButtonWheel");
  game.Gone("ButtonWheel", 1);
}

TEST_F(WaitingWheel_10025, AnUnclaimedJackpotIsShownAtTheNextLogin) {
  Wish("wheel 21 2\n");
  game.Tap("ButtonSpin");
  game.Until("ButtonWheel", 60);
  game.Tap("ButtonWheel");
  game.Until("UIJPDialog_10025_Mini", 60);
  LogOut();
  game.Tap("BtnLater");
  game.Until("UIAward");
  EXPECT_EQ(game.Text("UIAward/Title"), "JACKPOT");
}

struct KnowsGems {
  KnowsGems() {
    constexpr int kGuides = 0xf << 16;
    Player::newcomer.level = 20, Player::newcomer.clientSt |= kGuides;
  }
};
struct WaitingWheel_10013 : KnowsGems, MachineFixture {
  WaitingWheel_10013() : MachineFixture("1013") {}
};

// The player leaves while the wheel waits. On return, a gem of an earlier spin is offered, and flies to the strip of
// gems, which opens over the wheel's button.
TEST_F(WaitingWheel_10013, IsFreeAgainSoonAfterAGemWasAccepted) {
  constexpr const char* kButton = "UIFgWheel_10013/ButtonSpin";
  TriggerEvents("gem 3\n");
  game.Wait(1.2);
  Wish("free game\n");
  game.Tap("ButtonSpin");
  game.Until(kButton, 60);
  LogOut();
  game.Tap("BtnLater");
  GoIn();
  game.Until("UIWishGemGet");
  game.Settle();
  game.Tap("btn_accpet");
  game.Until(kButton);
  game.Until([&] { return CanBePressed(game.Find(kButton)); });
}
