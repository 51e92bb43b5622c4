// A wheel that turns only after a press on its own button.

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
