// The player leaves while a wheel turns several times, and comes back. Finished turns must not be shown again.

#include "machine_fixture.h"

struct FairWheel_10052 : MachineFixture {
  FairWheel_10052() : MachineFixture("1052") {}
  void TurnUntil(const char* place) {
    AdvanceUntil([&] {
      PressThere("WheelButton");
      isTold = isTold || game.Sees("Effect_Theme10052_JP_Dialog_MINI");
      return game.Sees(place);
    });
  }
  bool isTold = false;
};

TEST_F(FairWheel_10052, ShowsItsJackpotOnceDespiteReentry) {
  constexpr double kButtonEntryTime = 1;
  Wish("wheel 21 2 0\n");
  game.Tap("ButtonSpin");
  TurnUntil("Effect_Theme10052_JP_Dialog_MINI");
  game.Wait(kButtonEntryTime);
  game.Tap("Effect_Theme10052_JP_Dialog_MINI/ButtonCollect");
  game.Gone("Effect_Theme10052_JP_Dialog_MINI");
  Leave();
  GoIn();
  isTold = false;
  TurnUntil("UIFreeInDialog_10052");
  EXPECT_FALSE(isTold);
}
