// STOP shortens what follows a free spin, and the next one takes its time.

#include "api/machine.h"
#include "api/slot_kinds.h"
#include "engine/input.h"
#include "engine/time.h"
#include "slot/board/slot_game.h"
#include "slot/events/bars.h"
#include "slot/machine/machine_view.h"
#include "spins_fixture.h"

struct WhoStopsAFreeSpin : Spins {
  WhoStopsAFreeSpin() : Spins("1000") {}
};

TEST_F(WhoStopsAFreeSpin, SeesWhatTheNextOneBrings) {
  constexpr double kMayStop = 3.2, kSaved = 1;
  const auto turns = [] { return SlotGame::IsAnyInSpin(); };
  const auto shows = [&](bool stops) {  // for so long, until the next one
    game.Until([&] { return !turns(); });
    const double since = Time::Now();
    if (stops) game.Wait(kMayStop), game.Tap("ButtonStop");
    game.Until(turns);
    return Time::Now() - since;
  };
  Wish("free game\nwin 3\nwin 3");
  game.Tap("ButtonSpin");
  PressOnUntil(
      [&] { return System<IMachineSystem>()->LocalCurStatus() == E_FEATURE_GAME::FeatureFreeGame && turns(); });
  const double stopped = shows(true);
  EXPECT_LT(stopped + kSaved, shows(false));
}

// A tap on reels is a press of STOP, also on boards that only a bonus has, or that it moves. The base game's place for
// it stays as it is.
struct Tapped {
  const char *machine, *wish, *board;
};
struct WhoTapsAFurtherBoard : Spins, testing::WithParamInterface<Tapped> {
  WhoTapsAFurtherBoard() : Spins(GetParam().machine) {}
};
INSTANTIATE_TEST_SUITE_P(, WhoTapsAFurtherBoard, testing::Values(Tapped{"1055", "bonus 2", "Board3"}),
                         [](const auto& tapped) { return std::string(tapped.param.machine); });

TEST_P(WhoTapsAFurtherBoard, StopsIt) {
  const std::string board = GetParam().board;
  const Rect before = game.Find("spinButtonMask").WorldRect();
  Wish(GetParam().wish);
  game.Tap("ButtonSpin");
  PressOnUntil([&] {
    return System<IMachineSystem>()->LocalCurStatus() == E_FEATURE_GAME::FeatureBonusGame && game.Sees(board) &&
           game.Find(board).Get<SlotGame>()->InSpin;
  });
  bool hasStopped = false;
  GameApp::Interface().RegisterEvent<BottomStopEvent>(*SlotGame::instance,
                                                      [&](const BottomStopEvent&) { hasStopped = true; });
  game.TapAt(Input::WorldToScreen(game.Find(board).WorldRect().Center()));
  game.Until([&] { return hasStopped; }, 1);
  FinishTurn();
  EXPECT_EQ(game.Find("spinButtonMask").WorldRect(), before);
}
