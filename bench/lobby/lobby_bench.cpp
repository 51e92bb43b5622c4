// Measures how long it takes to enter the lobby, and how long its frames take while a finger scrolls the machines.

#include "../whole_game.h"
#include "engine/ui.h"

namespace {

DrawnGame& Lobby() {
  static DrawnGame& lobby = *new DrawnGame;
  return lobby;
}
// Measures the time from the press on the login button until the lobby has been open for a few seconds.
void ComesIn(benchmark::State& state) {
  for (auto _ : state) Lobby();
  Lobby().times.Show(state);
}
BENCHMARK(ComesIn)->Unit(benchmark::kMillisecond)->Iterations(1);

void ScrolledFrameDrawn(benchmark::State& state) {
  DrawnGame& lobby = Lobby();
  auto* const view = lobby.Find("GameEntry_1000").GetAbove<ScrollView>();
  lobby.picture.Draw();
  // `at` is the scroll position from 0 to 1; at 60 frames a second, scrolling from one end to the other takes four
  // seconds.
  float at = 0, step = 1.0F / 240;
  lobby.times = {};
  for (auto _ : state) {
    at += step;
    if (at > 1 || at < 0) step = -step;
    view->SetNormalizedPosition({at, at});
    lobby.MeasuredFrame(state);
  }
  lobby.times.Show(state);
}
BENCHMARK(ScrolledFrameDrawn)->Unit(benchmark::kMicrosecond)->Iterations(2000);

// Measures frames while pages and dialogs are opened and closed.
void PanelFrameDrawn(benchmark::State& state) {
  constexpr int kFramesBetweenTaps = 30;
  constexpr const char* kTaps[] = {"btn_vip", "BtnClose", "BtnMail", "closeBtn", "BtnSet", "BtnClose"};
  DrawnGame& lobby = Lobby();
  lobby.times = {};
  int frame = 0;
  for (auto _ : state) {
    if (frame % kFramesBetweenTaps == 0) {
      state.PauseTiming();
      lobby.Tap(kTaps[std::size_t(frame / kFramesBetweenTaps) % std::size(kTaps)]);
      state.ResumeTiming();
    }
    ++frame;
    lobby.MeasuredFrame(state);
  }
  lobby.times.Show(state);
}
BENCHMARK(PanelFrameDrawn)->Unit(benchmark::kMicrosecond)->Iterations(1200);

}  // namespace
