#pragma once
// Timers that can be found by their callback or by a tag. For all others, use After and Every (engine/frame.h).
//
//   Timer::Schedule({*this, &UIPlayer::Blink}, 3, false, 0.5f);                     // three times
//   Timer::Schedule({*this, &UIPlayer::Tick}, 0, true, 1, true)->Tag = "clock";     // without end, in all scenes
//   Timer::Unschedule({*this, &UIPlayer::Blink});

#include <any>
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/node.h"

class Timer : public Component {
 public:
  using Params = std::vector<std::any>;

  // A timer's callback. Two callbacks are equal if they call the same method of the same object.
  class TimerCallback {
   public:
    TimerCallback() = default;
    template <class T, class Base>
    TimerCallback(T& receiver, void (Base::*method)(const Params& param))
        : receiver_(&receiver),
          key_(KeyOf(method)),
          call_([&receiver, method](const Params& param) { (receiver.*method)(param); }) {}
    template <class T, class Base>
    TimerCallback(T& receiver, void (Base::*method)())
        : receiver_(&receiver),
          key_(KeyOf(method)),
          call_([&receiver, method](const Params&) { (receiver.*method)(); }) {}
    TimerCallback(Object& owner, std::function<void()> call);

    explicit operator bool() const { return receiver_ && call_; }
    bool Orphaned() const { return call_ && !receiver_; }
    void operator()(const Params& param) const { call_(param); }
    friend bool operator==(const TimerCallback& a, const TimerCallback& b) {
      return a.receiver_ == b.receiver_ && a.key_ == b.key_;
    }

   private:
    using Key = std::array<std::uintptr_t, 2>;
    template <class Method>
    static Key KeyOf(Method method) {
      static_assert(sizeof method == sizeof(Key));
      return std::bit_cast<Key>(method);
    }
    Ref<Object> receiver_;
    Key key_{};
    std::function<void(const Params&)> call_;
  };

  // Calls `cb` every `delay` seconds, `count` times; without a limit if `loop` is true. Ends with the scene, unless
  // `isGlobal` is true.
  static Ref<Timer> Schedule(TimerCallback cb, int count, bool loop, float delay, bool isGlobal = false,
                             Params param = {});
  static Ref<Timer> ScheduleOnce(TimerCallback cb, float delay, Params param = {}) {
    return Schedule(std::move(cb), 1, false, delay, false, std::move(param));
  }
  static void Unschedule(const Ref<Timer>& timer);
  static void Unschedule(const TimerCallback& cb);  // stops all timers with this callback
  static void UnscheduleWithTag(std::string_view tag);
  static void UnscheduleAll();
  static void PauseAll();
  static void ResumeAll();

  std::string Tag;

  virtual void Update(float deltaTime);  // advances the timer by `deltaTime` seconds

  void OnFrame() override;
  void OnDestroy() override;

 private:
  template <class Test>
  static void UnscheduleWhere(Test test);
  void Stop();

  static inline std::vector<Timer*> timers;  // all timers, in the order in which they were scheduled
  static inline bool isPaused = false;

  bool unscaledTime = false, isTimerRunning = false, isLoop = false;
  TimerCallback callback;
  Params callbackParams;
  float timerCounter = 0, delayTime = 1;
  int repeatCount = 1;
};
