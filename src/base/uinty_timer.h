#pragma once
// Time-outs and intervals in game time, with integer tags.

#include <functional>
#include <memory>
#include <vector>

#include "base/engine_manager.h"

struct TimerComponent {
  std::int32_t tag = 0;
  float tm = 0;            // seconds since it fired last
  float life = 0;          // the interval
  std::int32_t count = 0;  // how often it still fires; 0 or less: without end
  std::function<void()> func;
};

class UintyTimer : public BaseEngineManager<UintyTimer> {
 public:
  std::int32_t SetTimeout(float delay, std::function<void()> func);
  // The first time after `delayTime`, or after `interval` when that is shorter.
  std::int32_t SetInterval(float interval, std::function<void()> func, std::int32_t times, float delayTime);
  std::shared_ptr<TimerComponent> GetTimer(std::int32_t tag) const;  // none when it has ended
  void ClearTimer(std::int32_t tag);

 private:
  friend TSingleton;
  UintyTimer();
  void Advance();

  std::vector<std::shared_ptr<TimerComponent>> components;
  std::int32_t tagCount = 1000;
};
