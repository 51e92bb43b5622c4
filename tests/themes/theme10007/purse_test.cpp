// The purse beside the reels, which the player can take at any time.

#include "machine_fixture.h"

struct ThePurse_10007 : MachineFixture {
  ThePurse_10007() : MachineFixture("1007") {}
};

// The purse's dialog has the same layout as the one that begins the free games.
TEST_F(ThePurse_10007, CanBeTakenRightBeforeFreeGames) {
  constexpr double kUntilFreeGames = 15;
  Wish("free game\n");
  game.Tap("ButtonSpin");
  game.Wait(3);
  game.Tap("Purse");
  game.Wait(kUntilFreeGames);
  EXPECT_EQ(game.Text("theme10007_fgDialog/Caption"), "THE PURSE WIN");
  FinishTurn();
  EXPECT_EQ(Coins(), ServerValue());
}
