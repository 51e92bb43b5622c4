// The lions' boards that spin once more above their free games.

#include "spins_fixture.h"

struct FurtherBoards : Spins {
  FurtherBoards() : Spins("1035") {}
};

TEST_F(FurtherBoards, WhoPressesStopAsTheyComeSeesEachLandInTheMiddle) {
  Wish("free game 4\nboards 2\n");
  game.Tap("ButtonSpin");
  game.Until([&] { return PressOn(), game.Sees("MoreBoards"); }, 60);
  game.Tap("ButtonStop");
  game.Tap("ButtonStop");
  for (int board = 0; board < 4; ++board) {
    const Node& frame = game.Find("Frame" + std::to_string(board));
    game.Until([&] { return frame.Active() && frame.scale.x == 1; }, 20);
    const Rect at = frame.WorldRect();
    EXPECT_GE(at.Left(), 0) << board;
    EXPECT_NEAR(at.Center().x, ScreenSize().x / 2, 1) << board;
  }
  game.Gone("Frame3", 20);
  EXPECT_TRUE(game.Sees("UITheme_10035"));
}
