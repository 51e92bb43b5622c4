#pragma once
// Timers that are found again by what they call, or by a tag, and that can all be paused. For all else there are the
// engine's After and Every.
//
//   Timer::Schedule({*this, &UIPlayer::Blink}, 3, false, 0.5f);      // three times
//   Timer::Schedule({*this, &UIPlayer::Tick}, 0, true, 1, true)->Tag = "clock";  // for ever, through all scenes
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

  // Two are equal when they name the same method of the same object; any other function equals only its copies. It is
  // no longer called when the object is gone.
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

  // The first call comes after `delay` seconds, then one every `delay`. `loop`, or a count below 0: endless. It ends
  // with the scene, unless it is global. While a table-wide game stops the game's time, new timers go by real time.
  static Ref<Timer> Schedule(TimerCallback cb, int count, bool loop, float delay, bool isGlobal = false,
                             Params param = {});
  static Ref<Timer> ScheduleOnce(TimerCallback cb, float delay, Params param = {}) {
    return Schedule(std::move(cb), 1, false, delay, false, std::move(param));
  }
  static void Unschedule(const Ref<Timer>& timer);
  static void Unschedule(const TimerCallback& cb);  // all that call it
  static void UnscheduleWithTag(std::string_view tag);
  static void UnscheduleAll();
  static void PauseAll();  // until ResumeAll no time passes for any of them
  static void ResumeAll();

  std::string Tag;

  virtual void Update(float deltaTime);  // as if so many seconds had passed

  void OnFrame() override;
  void OnDestroy() override;

 private:
  template <class Test>
  static void UnscheduleWhere(Test test);
  void Stop();

  static inline std::vector<Timer*> timers;  // in the order in which they were scheduled
  static inline bool isPaused = false;

  bool unscaledTime = false, isTimerRunning = false, isLoop = false;
  TimerCallback callback;
  Params callbackParams;
  float timerCounter = 0, delayTime = 1;
  int repeatCount = 1;
};
