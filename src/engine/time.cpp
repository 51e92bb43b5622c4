#include "engine/engine_state.h"

Clocks clocks;

namespace {

std::int64_t SystemMillis() {
  using namespace std::chrono;
  return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

// The waiting tasks, with a queue for each kind of wait.
Line lines[5];
Line& LineOf(FrameWait::Kind kind) { return lines[int(kind)]; }

FrameWait After(FrameWait::Kind kind, double now, double seconds) {
  if (!(seconds > 2 * Clock::kExact)) return NextFrame();
  return {kind, now + seconds};
}

// Checks each condition once, in the order in which the tasks began to wait.
void AskConditions() {
  Line& line = LineOf(FrameWait::Kind::Condition);
  for (auto* wait = static_cast<FrameWait*>(line.First()); wait && line.FirstDue() <= double(clocks.frame);
       wait = static_cast<FrameWait*>(line.First())) {
    // Moves the condition out of `wait` first: calling the condition may stop the task, which destroys `wait`.
    auto holds = std::move(wait->holds);
    const std::uint64_t number = line.FirstNumber();
    bool over = true;
    std::exception_ptr failure;
    try {
      over = holds();
    } catch (...) {
      failure = std::current_exception();
    }
    if (line.Empty() || line.FirstNumber() != number) continue;
    wait->failure = failure;
    if (over) {
      line.Resume(*wait);
    } else {
      wait->holds = std::move(holds);
      line.Postpone(*wait, double(clocks.frame + 1));
    }
  }
}

}  // namespace

void Clocks::Start() {
  now = realNow = 0;
  delta = realDelta = 0;
  scale = 1;
  frame = 0;
  ending = false;
  wallStart = wallNow = SystemMillis();
}

void Clocks::Advance(double seconds) {
  ++frame;
  ending = false;
  realNow += seconds;
  realDelta = float(seconds);
  now += seconds * scale;
  delta = float(seconds * scale);
  wallNow = wallStart + std::llround(realNow * 1000);
}

namespace Time {

double Now() { return clocks.now; }
double RealNow() { return clocks.realNow; }
float Delta() { return clocks.delta; }
float RealDelta() { return clocks.realDelta; }
long Frame() { return clocks.frame; }
float Scale() { return clocks.scale; }
void SetScale(float scale) { clocks.scale = std::max(scale, 0.f); }

std::int64_t WallMillis() { return Engine::Exists() ? clocks.wallNow.load() : SystemMillis(); }
void SetWallMillis(std::int64_t millis) {
  clocks.wallStart += millis - clocks.wallNow;
  clocks.wallNow = millis;
}

}  // namespace Time

FrameWait::FrameWait(Kind kind, double due, std::function<bool()> holds)
    : Place(LineOf(kind), due), kind(kind), holds(std::move(holds)) {}

FrameWait NextFrame() { return {FrameWait::Kind::NextFrame, double(clocks.frame + 1)}; }
FrameWait FrameEnd() { return {FrameWait::Kind::FrameEnd, double(clocks.frame + clocks.ending)}; }
FrameWait Seconds(double seconds) { return After(FrameWait::Kind::GameTime, clocks.now, seconds); }
FrameWait RealSeconds(double seconds) { return After(FrameWait::Kind::RealTime, clocks.realNow, seconds); }
FrameWait Until(std::function<bool()> holds) {
  return {FrameWait::Kind::Condition, double(clocks.frame + 1), std::move(holds)};
}

void ResumeWaits() {
  while (LineOf(FrameWait::Kind::NextFrame).ResumeFirst(double(clocks.frame))) {
  }
  while (LineOf(FrameWait::Kind::GameTime).ResumeFirst(clocks.now + Clock::kExact)) {
  }
  while (LineOf(FrameWait::Kind::RealTime).ResumeFirst(clocks.realNow + Clock::kExact)) {
  }
  AskConditions();
}

void ResumeFrameEnd() {
  clocks.ending = true;
  while (LineOf(FrameWait::Kind::FrameEnd).ResumeFirst(double(clocks.frame))) {
  }
}

void AbandonWaits() {
  for (Line& line : lines) line.AbandonAll();
}

std::size_t Engine::WaitCount() const {
  std::size_t count = 0;
  for (Line& line : lines) count += line.Size();
  return count;
}
