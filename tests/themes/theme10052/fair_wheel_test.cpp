// Re-entry to the ferris wheel leads to its next turn.

#include "spins_fixture.h"

struct FairWheel_10052 : Spins {
  FairWheel_10052() : Spins("1052") {}
  void TurnUntil(const char* place) {
    PressOnUntil([&] {
      PressThere("WheelButton");
      isTold = isTold || game.Sees("Effect_Theme10052_JP_Dialog_MINI");
      return game.Sees(place);
    });
  }
  bool isTold = false;
};

TEST_F(FairWheel_10052, TellsOfItsJackpotOnce) {
  constexpr double kButtonComes = 1;
  Wish("wheel 21 2 0\n");
  game.Tap("ButtonSpin");
  TurnUntil("Effect_Theme10052_JP_Dialog_MINI");
  game.Wait(kButtonComes);
  game.Tap("Effect_Theme10052_JP_Dialog_MINI/ButtonCollect");
  game.Gone("Effect_Theme10052_JP_Dialog_MINI");
  Leave();
  GoIn();
  isTold = false;
  TurnUntil("UIFreeInDialog_10052");
  EXPECT_FALSE(isTold);
}
