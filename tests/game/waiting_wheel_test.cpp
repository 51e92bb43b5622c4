// A wheel that waits for its own button.

#include "spins_fixture.h"

struct WaitingWheel : Spins {
  WaitingWheel() : Spins("1025") {}
};

TEST_F(WaitingWheel, AlsoTurnsWithThePressOfStop) {
  Wish("wheel 21 2\n");
  game.Tap("ButtonSpin");
  game.Until("ButtonWheel", 60);
  game.Wait(3);
  EXPECT_TRUE(game.Sees("ButtonWheel"));
  game.Tap("ButtonStop");
  game.Gone("ButtonWheel", 1);
}
