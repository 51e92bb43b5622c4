// Measures frames of a machine while it plays given results. By default, this is machine 1001; MACHINE=1019 selects
// another one. If that machine has no free games, FEATURE=respin selects the feature to play instead.

#include "../whole_game.h"
#include "api/game_app.h"
#include "api/slot.h"
#include "engine/folders.h"
#include "engine/ui.h"
#include "slot/board/slot_game.h"
#include "ui/panels/pop_up_queue.h"

namespace {

std::string Wanted(const char* name, const char* otherwise) {
  const char* const wanted = std::getenv(name);
  return wanted ? wanted : otherwise;
}

DrawnGame& Machine() {
  static DrawnGame* const game = [] {
    auto* const made = new DrawnGame;
    made->times = {};
    constexpr double kFingerRests = 0.1;
    made->Hold("GameEntry_" + Wanted("MACHINE", "1001") + "/BtnEntry", kFingerRests);
    made->Until("ButtonSpin", 40);
    made->Wait(8);
    return made;
  }();
  return *game;
}

// Continues the game: presses the button for which the machine waits, or starts the next spin, whose result is `wish`.
void GoOn(DrawnGame& game, const std::string& wish) {
  const auto slot = GameApp::Interface().GetModel<ISlotGameModel>();
  for (const char* button : {"UIWheel_10001/ButtonSpin", "ButtonCollect"})
    if (game.Sees(button) && game.Find(button).Get<Button>()->Interactable()) return game.Tap(button);
  if (!SlotGame::instance->Spinable() || slot->SpinResult || slot->ReqSpining.Value() ||
      QueuedPopUp::IsAwaited(PopUpPriority::AfterSpin))
    return;
  ReplaceFile(Folders::Persistent() + "/next_spins.txt", wish);
  game.Tap("ButtonSpin");
}

void PlayedFrameDrawn(benchmark::State& state, const std::string& wish) {
  constexpr int kBetweenPresses = 30;  // number of frames between two presses
  DrawnGame& game = Machine();
  game.times = {};
  int frame = 0;
  for (auto _ : state) {
    if (++frame % kBetweenPresses == 0) {
      state.PauseTiming();
      GoOn(game, wish);
      state.ResumeTiming();
    }
    game.MeasuredFrame(state);
  }
  game.times.Show(state);
}
// Measures the time from the lobby until the machine can be played.
void Opens(benchmark::State& state) {
  for (auto _ : state) Machine();
  Machine().times.Show(state);
}
BENCHMARK(Opens)->Unit(benchmark::kMillisecond)->Iterations(1);
BENCHMARK_CAPTURE(PlayedFrameDrawn, coins, "coins 5")->Unit(benchmark::kMicrosecond)->Iterations(3000);
BENCHMARK_CAPTURE(PlayedFrameDrawn, win, "win 5")->Unit(benchmark::kMicrosecond)->Iterations(3000);
BENCHMARK_CAPTURE(PlayedFrameDrawn, feature, Wanted("FEATURE", "free game"))
    ->Unit(benchmark::kMicrosecond)
    ->Iterations(6000);
BENCHMARK_CAPTURE(PlayedFrameDrawn, wheel, "wheel 4")->Unit(benchmark::kMicrosecond)->Iterations(6000);
BENCHMARK_CAPTURE(PlayedFrameDrawn, sixRows, "stage 12 6")->Unit(benchmark::kMicrosecond)->Iterations(6000);

}  // namespace
