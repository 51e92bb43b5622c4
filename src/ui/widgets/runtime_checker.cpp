#include "ui/widgets/runtime_checker.h"

#include "engine/time.h"
#include "ui/current_clock.h"

Ref<RuntimeChecker> RuntimeChecker::CreateInstance() { return Node::Create("RuntimeChecker")->Add<RuntimeChecker>(); }

void RuntimeChecker::OnWake() { unscaledTime = CurrentClock() == Clocked::Real; }

void RuntimeChecker::SetRunningTime(float time) {
  _runningTime = time;
  _isRunning = true;
  _currentTime = 0;
}

void RuntimeChecker::OnFrame() { Update(unscaledTime ? Time::RealDelta() : Time::Delta()); }

void RuntimeChecker::Update(float deltaTime) {
  if (!_isRunning) return;
  _currentTime += deltaTime;
  if (_runningTime > _currentTime) return;
  _isRunning = false;
  _currentTime = 0;
}
