// Who leaves the ferris wheel comes back to its next turn.

#include "spins_fixture.h"

struct FairWheel_10052 : Spins {
  FairWheel_10052() : Spins("1052") {}
  void TurnUntil(const char* place) {
    PressOnUntil([&] {
      PressThere("WheelButton");
      isTold = isTold || game.Sees("UIJPDialog_10052");
      return game.Sees(place);
    });
  }
  bool isTold = false;
};

TEST_F(FairWheel_10052, TellsOfItsJackpotOnce) {
  constexpr double kButtonComes = 1;
  Wish("wheel 21 2 0\n");
  game.Tap("ButtonSpin");
  TurnUntil("UIJPDialog_10052");
  game.Wait(kButtonComes);
  game.Tap("UIJPDialog_10052/ButtonCollect");
  game.Gone("UIJPDialog_10052");
  Leave();
  GoIn();
  isTold = false;
  TurnUntil("UIFreeInDialog_10052");
  EXPECT_FALSE(isTold);
}
