#pragma once
// The game's timer service, through which nearly every sequence is paced:
//
//   co_await DelayManager::WaitTimeAsync(0.3f);
//   DelayManager::WaitTime(2, [] { ... });
//
// Waits of 0.01 s or less end within the call. All pending waits are dropped when a machine ends or a scene is loaded:
// no callback of theirs runs, no task that awaits one goes on. Guard what may die meanwhile with a Ref.

#include <functional>

#include "engine/node.h"
#include "engine/waits.h"

namespace DelayManager {

struct Handle {
  Ref<Component> runner;
  RoutineId routine;
};

// Real seconds while a table-wide game has stopped the game's time, else game seconds.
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
std::size_t Pending();  // waits that are not over yet

}  // namespace DelayManager
