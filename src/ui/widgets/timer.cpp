#include "ui/widgets/timer.h"

#include "engine/frame.h"
#include "ui/current_clock.h"

Timer::TimerCallback::TimerCallback(Object& owner, std::function<void()> call)
    : receiver_(&owner), call_([call = std::move(call)](const Params&) { call(); }) {
  static std::uintptr_t count = 0;
  key_ = {~std::uintptr_t{}, ++count};  // different for each lambda, and never equal to the key of a method
}

Ref<Timer> Timer::Schedule(TimerCallback cb, int count, bool loop, float delay, bool isGlobal, Params param) {
  auto* timer = Node::Create("Timer")->Add<Timer>();
  timer->delayTime = delay;
  timer->repeatCount = loop ? 0 : count;
  timer->callback = std::move(cb);
  timer->callbackParams = std::move(param);
  timer->isLoop = loop;
  timer->isTimerRunning = true;
  timer->unscaledTime = CurrentClock() == Clocked::Real;
  if (isGlobal) timer->node->KeepAcrossScenes();
  timers.push_back(timer);
  return timer;
}

void Timer::OnFrame() { Update(unscaledTime ? Time::RealDelta() : Time::Delta()); }

void Timer::Update(float deltaTime) {
  if (isPaused || !isTimerRunning) return;
  if (callback.Orphaned()) return Stop();
  timerCounter += deltaTime;
  if (timerCounter < delayTime) return;
  timerCounter -= delayTime > 0 ? delayTime : deltaTime;
  if (callback) Guarded("timer", [call = callback, this] { call(callbackParams); });
  if (!isTimerRunning || repeatCount < 0) return;
  if (repeatCount == 0 && isLoop)
    repeatCount = -1;
  else if (repeatCount == 0 || --repeatCount == 0)
    Stop();
}

void Timer::Stop() {
  isTimerRunning = false;
  node->Destroy();
}

void Timer::OnDestroy() {
  isTimerRunning = false;
  std::erase(timers, this);
}

template <class Test>
void Timer::UnscheduleWhere(Test test) {
  const std::vector<Ref<Timer>> all(timers.begin(), timers.end());
  for (auto timer = all.rbegin(); timer != all.rend(); ++timer)
    if (*timer && test(**timer)) (*timer)->Stop();
}

void Timer::Unschedule(const Ref<Timer>& timer) {
  if (timer) timer->Stop();
}
void Timer::Unschedule(const TimerCallback& cb) {
  UnscheduleWhere([&](const Timer& timer) { return timer.callback == cb; });
}
void Timer::UnscheduleWithTag(std::string_view tag) {
  UnscheduleWhere([&](const Timer& timer) { return timer.Tag == tag; });
}
void Timer::UnscheduleAll() {
  UnscheduleWhere([](const Timer&) { return true; });
}
void Timer::PauseAll() { isPaused = true; }
void Timer::ResumeAll() { isPaused = false; }
