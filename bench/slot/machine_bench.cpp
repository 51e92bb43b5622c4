#include <benchmark/benchmark.h>

#include "engine/driver.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/stand_ins.h"
#include "engine/web.h"
#include "slot/board/slot_game.h"
#include "start_game.h"

namespace {

constexpr double kFrame = 1.0 / 60;

// The whole game, in its first machine.
struct Machine : Driver {
  Engine engine;
  Machine() {
    SetLogLevel(LogLevel::Off);
    UseStandIns();
    StartGame();
    for (const char* const button : {"BtnLogin", "GameEntry_1000/BtnEntry"}) {
      Until(button);
      Tap(button);
    }
    Until("ButtonSpin");
    Wait(3);
    std::string spins;
    for (int i = 0; i < 100; ++i) spins += "nothing\n";
    ReplaceFile(Folders::Persistent() + "/next_spins.txt", spins);
  }
  void Frame() override {
    Web::Settle();
    Driver::Frame();
  }
  void Spin() {
    for (int i = 0; i < 20 && !SlotGame::instance->InSpin; ++i) {  // not taken while a win is being shown
      Tap("ButtonSpin");
      Wait(0.5);
    }
    if (!SlotGame::instance->InSpin) throw std::runtime_error("the machine does not spin");
  }
};

void SpinningFrame(benchmark::State& state) {
  static Machine& machine = *new Machine;  // a program can start the game once
  int spins = 0;
  for (auto _ : state) {
    if (!SlotGame::instance->InSpin) {
      state.PauseTiming();
      machine.Spin();
      ++spins;
      state.ResumeTiming();
    }
    machine.engine.RunFrame(kFrame);
  }
  state.counters["spins"] = spins;
}
// The player's coins last for some thirty spins.
BENCHMARK(SpinningFrame)->Unit(benchmark::kMicrosecond)->Iterations(2000);

}  // namespace
