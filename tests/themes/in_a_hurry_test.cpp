// STOP shortens what follows a respin, and the next one takes its time.

#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"
#include "spins_fixture.h"

struct WhoStopsARespin : Spins {
  WhoStopsARespin() : Spins("1011") {}
};

TEST_F(WhoStopsARespin, SeesWhatTheNextOneBrings) {
  constexpr double kLands = 0.1;
  const auto turns = [] { return SlotGame::IsAnyInSpin(); };
  Wish("respin 26 27");
  game.Tap("ButtonSpin");
  PressOnUntil([&] { return game.Sees("TextRespins") && turns(); });
  game.Until([&] { return !turns(); });
  game.Tap("ButtonStop");
  EXPECT_TRUE(MachineState::IsHurried());
  PressOnUntil(turns);
  game.Until([&] { return !turns(); });
  game.Wait(kLands);
  EXPECT_FALSE(MachineState::IsHurried());
}
