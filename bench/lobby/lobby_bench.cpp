// A frame of the lobby while a finger moves its machines up and down, with its picture.

#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/driver.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/picture.h"
#include "engine/stand_ins.h"
#include "engine/ui.h"
#include "engine/web.h"
#include "start_game.h"

namespace {

struct Lobby : Driver {
  Engine engine;
  Lobby() {
    SetLogLevel(LogLevel::Off);
    UseStandIns();
    StartGame();
    Until("BtnLogin");
    Tap("BtnLogin");
    Until("GameEntry_1000");
    Wait(3);
  }
  void Frame() override {
    Web::Settle();
    Driver::Frame();
  }
};

void ScrolledFrameDrawn(benchmark::State& state) {
  static Lobby& lobby = *new Lobby;  // a program can start the game once
  auto* const view = lobby.Find("GameEntry_1000").GetAbove<ScrollView>();
  Picture picture(720, 1560);
  picture.Draw();
  double longest = 0;
  int late = 0;
  float at = 0, step = 1.0F / 240;  // from one end to the other in four seconds
  for (auto _ : state) {
    at += step;
    if (at > 1 || at < 0) step = -step;
    const auto begin = std::chrono::steady_clock::now();
    view->SetNormalizedPosition({at, at});
    lobby.engine.RunFrame(1.0 / 60);
    picture.Draw();
    const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - begin;
    late += took.count() > 1000.0 / 60;
    longest = std::max(longest, took.count());
  }
  state.counters["longest ms"] = longest;
  state.counters["late frames"] = late;
}
BENCHMARK(ScrolledFrameDrawn)->Unit(benchmark::kMicrosecond)->Iterations(2000);

}  // namespace
