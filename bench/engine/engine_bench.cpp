#include <benchmark/benchmark.h>

#include "engine/frame.h"
#include "engine/picture.h"
#include "engine/stand_ins.h"
#include "engine/tween.h"
#include "engine/ui.h"

namespace {

constexpr double kFrame = 1.0 / 60;

struct Mover : Component {
  Vec2 speed{1, 2};
  void OnFrame() override { node->anchoredPosition += speed * Time::Delta(); }
};

void ThousandMovingObjects(benchmark::State& state) {
  Engine engine;
  for (int i = 0; i < 1000; ++i) Node::Create("mover")->Add<Mover>();
  engine.RunFrame(kFrame);
  for (auto _ : state) engine.RunFrame(kFrame);
}
BENCHMARK(ThousandMovingObjects)->Unit(benchmark::kMicrosecond);

void ThousandMovingTweens(benchmark::State& state) {
  Engine engine;
  for (int i = 0; i < 1000; ++i) LocalMoveTo(*Node::Create("moved"), {1000, 0}, 1)->SetLoops(-1, Loop::Yoyo);
  engine.RunFrame(kFrame);
  for (auto _ : state) engine.RunFrame(kFrame);
}
BENCHMARK(ThousandMovingTweens)->Unit(benchmark::kMicrosecond);

// A turning reel. The benchmark's screen has five of them, with seven cells each. It also has three hundred other
// elements and fifty tweens.
struct Reel : Component {
  float at = 0;
  void OnFrame() override {
    constexpr float kCell = 160;
    at = std::fmod(at + 2100 * Time::Delta(), kCell);
    for (int i = 0; i < node->ChildCount(); ++i) node->Child(i)->SetLocalPosition({0, float(i - 2) * kCell - at});
  }
};

struct Machine {
  Engine engine;
  Node* screen = AddCanvas("machine");
  Machine() {
    UseStandIns();
    for (int r = 0; r < 5; ++r) {
      Node* reel = AddImage(screen, "reel", {140, 480})->node;
      reel->anchoredPosition.x = float(r - 2) * 142;
      reel->Add<RectMask>();
      reel->Add<Reel>();
      for (int i = 0; i < 7; ++i) {
        const auto symbol = Resources::Load<Sprite>("Symbol_" + std::to_string(1 + (r + i) % 9));
        AddImage(reel, "cell", {140, 160}, symbol);
      }
    }
    for (int i = 0; i < 300; ++i) {
      const Vec2 at{float(i % 20 - 10) * 34 + 17,
                    i < 150 ? 300.f + float(i / 20) * 40 : -300.f - float(i / 20 - 7) * 40};
      Node* element =
          i % 10 ? AddImage(screen, "element", {30, 30})->node : AddText(screen, "text", {60, 30}, "5,000")->node;
      element->anchoredPosition = at;
      if (i < 50) ScaleTo(*element, 1.2f, 0.5f)->SetLoops(-1, Loop::Yoyo);
    }
    engine.RunFrame(kFrame);
  }
};

void MachineFrame(benchmark::State& state) {
  Machine machine;
  for (auto _ : state) machine.engine.RunFrame(kFrame);
}
BENCHMARK(MachineFrame)->Unit(benchmark::kMicrosecond);

void MachineFrameDrawn(benchmark::State& state) {
  Machine machine;
  Picture picture(720, 1560);
  for (auto _ : state) {
    machine.engine.RunFrame(kFrame);
    picture.Draw();
  }
}
BENCHMARK(MachineFrameDrawn)->Unit(benchmark::kMicrosecond);

Task<> Wait(double seconds) { co_await Seconds(seconds); }

void TenThousandWaitsSetAndCancelled(benchmark::State& state) {
  Clock clock;
  const auto wait = [](Clock& clock, double seconds) -> Task<> { co_await clock.After(seconds); };
  for (auto _ : state) {
    for (int i = 0; i < 10000; ++i) wait(clock, 1 + i * 7919 % 10007).Detach();
    clock.CancelAll();
  }
}
BENCHMARK(TenThousandWaitsSetAndCancelled)->Unit(benchmark::kMicrosecond);

void TenThousandWaitsThatEnd(benchmark::State& state) {
  Engine engine;
  for (auto _ : state) {
    for (int i = 0; i < 10000; ++i) Wait(1 + i * 7919 % 10007 * 1e-4).Detach();
    engine.RunFor(2.1);
  }
}
BENCHMARK(TenThousandWaitsThatEnd)->Unit(benchmark::kMicrosecond);

}  // namespace
