#pragma once
// Timers that call a function once or repeatedly, in game time. Each timer has a number, its tag.

#include <functional>
#include <memory>
#include <vector>

#include "base/engine_manager.h"

struct TimerComponent {
  std::int32_t tag = 0;
  float tm = 0;            // seconds since the timer last called `func`
  float life = 0;          // interval in seconds
  std::int32_t count = 0;  // number of calls that are left; 0 or less: no limit
  std::function<void()> func;
};

class UintyTimer : public BaseEngineManager<UintyTimer> {
 public:
  std::int32_t SetTimeout(float delay, std::function<void()> func);
  // Calls `func` every `interval` seconds. `delayTime`: seconds until the first call, but at most `interval`.
  std::int32_t SetInterval(float interval, std::function<void()> func, std::int32_t times, float delayTime);
  std::shared_ptr<TimerComponent> GetTimer(std::int32_t tag) const;  // null if the timer has ended
  void ClearTimer(std::int32_t tag);

 private:
  friend TSingleton;
  UintyTimer();
  void Advance();

  std::vector<std::shared_ptr<TimerComponent>> components;
  std::int32_t tagCount = 1000;
};
