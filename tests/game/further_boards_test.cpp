// The additional boards of the lions' machine. In free games, lions stay on these boards, and the other reels spin once
// more.

#include "engine/input.h"
#include "engine/ui/screen.h"
#include "machine_fixture.h"

struct FurtherBoards_10035 : MachineFixture {
  FurtherBoards_10035() : MachineFixture("1035") {}
};

TEST_F(FurtherBoards_10035, LandInTheMiddleEvenIfStopIsPressed) {
  Wish("free game 4\nboards 2\n");
  game.Tap("ButtonSpin");
  AdvanceUntil("MoreBoards");
  game.Tap("ButtonStop");
  game.Tap("ButtonStop");
  for (int board = 0; board < 4; ++board) {
    const std::string frame = "Frame" + std::to_string(board);
    game.Until([&] { return game.Sees(frame) && game.Find(frame).scale.x == 1; }, 20);
    EXPECT_NEAR(Input::WorldToScreen(game.Find(frame).WorldRect().Center()).x, ScreenSize().x / 2, 1) << frame;
  }
  AdvanceUntil([&] { return !game.Sees("Frame3"); });
  EXPECT_TRUE(game.Sees("UITheme_10035"));
}
