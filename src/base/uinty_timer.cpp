#include "base/uinty_timer.h"

#include "engine/frame.h"

UintyTimer::UintyTimer() {
  StartCoroutine([this] {
    Advance();
    return true;
  });
}

// Goes through the timers by index, because a timer's callback may add or remove timers.
void UintyTimer::Advance() {
  for (std::size_t i = 0; i < components.size(); ++i) {
    const std::shared_ptr<TimerComponent> timer = components[i];
    timer->tm += Time::Delta();
    if (timer->tm < timer->life) continue;
    timer->tm -= timer->life;
    if (timer->count == 1) components.erase(components.begin() + std::ptrdiff_t(i--));
    if (timer->count > 0) --timer->count;
    Guarded("UintyTimer error", timer->func);
  }
}

std::int32_t UintyTimer::SetTimeout(float delay, std::function<void()> func) {
  return SetInterval(delay, std::move(func), 1, delay);
}

std::int32_t UintyTimer::SetInterval(float interval, std::function<void()> func, std::int32_t times, float delayTime) {
  components.push_back(std::make_shared<TimerComponent>(++tagCount, interval - std::min(interval, delayTime), interval,
                                                        times, std::move(func)));
  return tagCount;
}

std::shared_ptr<TimerComponent> UintyTimer::GetTimer(std::int32_t tag) const {
  const auto found = std::ranges::find(components, tag, &TimerComponent::tag);
  return found == components.end() ? nullptr : *found;
}

void UintyTimer::ClearTimer(std::int32_t tag) {
  const auto found = std::ranges::find(components, tag, &TimerComponent::tag);
  if (found != components.end()) components.erase(found);
}
