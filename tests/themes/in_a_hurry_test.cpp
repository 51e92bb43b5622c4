// STOP shortens what follows a respin, and the next one takes its time.

#include "engine/input.h"
#include "slot/board/slot_game.h"
#include "slot/events/bars.h"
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

// A tap on reels is a press of STOP, also on those that no base game has.
struct WhoTapsASecondBoard : Spins {
  WhoTapsASecondBoard() : Spins("1055") {}
};

TEST_F(WhoTapsASecondBoard, StopsIt) {
  Wish("bonus 2");
  game.Tap("ButtonSpin");
  PressOnUntil([&] { return game.Sees("Board3") && SlotGame::IsAnyInSpin(); });
  bool hasStopped = false;
  GameApp::Interface().RegisterEvent<BottomStopEvent>(*SlotGame::instance,
                                                      [&](const BottomStopEvent&) { hasStopped = true; });
  game.TapAt(Input::WorldToScreen(game.Find("Board3").WorldRect().Center()));
  game.Until([&] { return hasStopped; }, 1);
  PressOnUntil([&] { return !game.Sees("Board3"); });
  EXPECT_LT(game.Find("spinButtonMask").WorldRect().height, game.Find("UITheme_10055").WorldRect().height / 3);
}
