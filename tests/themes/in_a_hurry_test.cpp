// STOP shortens the animations after a free spin. The next free spin must have all animations in full length again.

#include "api/machine.h"
#include "api/slot_kinds.h"
#include "engine/input.h"
#include "engine/time.h"
#include "heard.h"
#include "machine_fixture.h"
#include "slot/board/slot_game.h"
#include "slot/events/bars.h"
#include "slot/machine/machine_view.h"

struct StopInAFreeSpin : MachineFixture {
  StopInAFreeSpin() : MachineFixture("1000") {}
};

TEST_F(StopInAFreeSpin, DoesNotShortenTheNextOne) {
  constexpr double kMayStop = 1.2, kSaved = 1;
  const auto turns = [] { return SlotGame::IsAnyInSpin(); };
  const auto shows = [&](bool stops) {  // returns the seconds until the next free spin
    game.Until([&] { return !turns(); });
    const double since = Time::Now();
    if (stops) game.Wait(kMayStop), game.Tap("ButtonStop");
    game.Until(turns);
    return Time::Now() - since;
  };
  Wish("free game\nwin 1 1\nwin 1 1");  // larger wins have a display, after which STOP is off for a second
  game.Tap("ButtonSpin");
  AdvanceUntil(
      [&] { return System<IMachineSystem>()->LocalCurStatus() == E_FEATURE_GAME::FeatureFreeGame && turns(); });
  const double stopped = shows(true);
  EXPECT_LT(stopped + kSaved, shows(false));
}

// A tap on the reels works like a press on STOP. This must still work after a bonus with a board of its own.
struct Tapped {
  const char *machine, *wish, *board;
};
struct TapOnABonusBoard : MachineFixture, testing::WithParamInterface<Tapped> {
  TapOnABonusBoard() : MachineFixture(GetParam().machine) {}
};
INSTANTIATE_TEST_SUITE_P(, TapOnABonusBoard, testing::Values(Tapped{"1055", "bonus 2", "Board3"}),
                         [](const auto& tapped) { return std::string(tapped.param.machine); });

TEST_P(TapOnABonusBoard, StopsItsReels) {
  const std::string board = GetParam().board;
  const Rect before = game.Find("spinButtonMask").WorldRect();
  Wish(GetParam().wish);
  game.Tap("ButtonSpin");
  AdvanceUntil([&] {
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

// Reels that land together after STOP still have a sound for each scatter.
struct Scatters {
  std::string machine, sound;
  friend void PrintTo(const Scatters& each, std::ostream* out) { *out << each.machine; }
};
struct ScattersAfterStop : MachineFixture, testing::WithParamInterface<Scatters> {
  ScattersAfterStop() : MachineFixture(GetParam().machine) {}
};
INSTANTIATE_TEST_SUITE_P(, ScattersAfterStop,
                         testing::Values(Scatters{"1032", "th10032_scattr"}, Scatters{"1050", "th10050_scatter"}),
                         [](const auto& scatters) { return scatters.param.machine; });

TEST_P(ScattersAfterStop, AreAllHeard) {
  constexpr double kMayStop = 0.9;
  constexpr int kScatter = 2001;
  const ExpectSounds sounds;
  Wish("free game");
  game.Tap("ButtonSpin");
  game.Wait(kMayStop);
  game.Tap("ButtonStop");
  game.Until([] { return !SlotGame::IsAnyInSpin(); });
  const auto& reels = SlotGame::instance->gameResult.FinalValues;
  std::vector<std::string> expected;
  for (std::size_t reel = 0; reel < reels.size(); ++reel)
    if (std::ranges::count(reels[reel], kScatter) > 0) expected.push_back(std::to_string(reel + 1));
  EXPECT_GE(expected.size(), 3U);
  sounds.Expect(GetParam().sound, expected);
}
