#pragma once
// The timers that pace nearly all sequences of the game:
//
//   co_await DelayManager::WaitTimeAsync(0.3f);
//   DelayManager::WaitTime(2, [] { ... });
//
// When a machine ends or a scene is loaded, all pending waits are dropped, without calling their callbacks.

#include <functional>

#include "engine/node.h"
#include "engine/waits.h"

namespace DelayManager {

struct Handle {
  Ref<Component> runner;
  RoutineId routine;
};

// Calls `callback` after `seconds`. A wait that starts while the game is paused counts real time, so that it can end.
Handle WaitTime(float seconds, std::function<void()> callback);
Handle WaitNextFrame(std::function<void()> callback);
void CancelWait(const Handle& handle);

struct Wait : Line::Place {
  Wait(Line& line, double due, bool over) : Place(line, due), over(over) {}
  bool over;
  bool await_ready() const { return over; }
  void await_resume() const {}
};
Wait WaitTimeAsync(float seconds);

void CancelWaitAsync();
std::size_t Pending();  // number of waits that aren't over yet

}  // namespace DelayManager
