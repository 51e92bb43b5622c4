#include "ui/delay_manager.h"

#include "engine/frame.h"
#include "framework/ui_root.h"
#include "ui/current_clock.h"

namespace {

constexpr float kNoWait = 0.01f;

// Runs all waits. A change of scenes or CancelWaitAsync destroys this component, which ends the remaining waits.
class TaskBehaviour : public Component {
 public:
  Line game, real;

  void OnWake() override { Pump().Detach(); }
  void OnDestroy() override {
    game.AbandonAll();
    real.AbandonAll();
  }
  Line& Counting() { return CurrentClock() == Clocked::Real ? real : game; }

 private:
  Task<> Pump() {
    while (!Destroyed()) {
      co_await NextFrame();
      while (!Destroyed() && game.ResumeFirst(Time::Now() + Clock::kExact)) {
      }
      while (!Destroyed() && real.ResumeFirst(Time::RealNow() + Clock::kExact)) {
      }
    }
  }
};

Ref<TaskBehaviour> current;

TaskBehaviour& Runner() {
  if (!current) {
    Node* carrier = Node::Create("#DelayUtil#", UIRoot::Instance().GetTransform(UILevel::Bg));
    current = carrier->Add<TaskBehaviour>();
  }
  return *current;
}

Task<> CallNextFrame(std::function<void()> callback) {
  co_await NextFrame();
  callback();
}

Task<> CallAfter(float seconds, std::function<void()> callback) {
  co_await DelayManager::WaitTimeAsync(seconds);
  callback();
}

}  // namespace

namespace DelayManager {

Handle WaitTime(float seconds, std::function<void()> callback) {
  if (!callback) callback = [] {};
  TaskBehaviour& runner = Runner();
  return {&runner, runner.StartRoutine(CallAfter(seconds, std::move(callback)))};
}

Handle WaitNextFrame(std::function<void()> callback) {
  if (!callback) callback = [] {};
  TaskBehaviour& runner = Runner();
  return {&runner, runner.StartRoutine(CallNextFrame(std::move(callback)))};
}

void CancelWait(const Handle& handle) {
  if (handle.runner) handle.runner->StopRoutine(handle.routine);
}

Wait WaitTimeAsync(float seconds) {
  TaskBehaviour& runner = Runner();
  Line& line = runner.Counting();
  const double now = &line == &runner.real ? Time::RealNow() : Time::Now();
  return {line, now + seconds, !(seconds > kNoWait)};
}

void CancelWaitAsync() {
  if (current) current->node->Destroy();
}

std::size_t Pending() { return current ? current->game.Size() + current->real.Size() : 0; }

}  // namespace DelayManager
