#pragma once
// Runs coroutines that belong to no component. They continue when the scene changes.

#include <functional>

#include "base/singleton.h"
#include "engine/node.h"
#include "engine/time.h"

// Makes the routine's task. Called only when the routine starts, because a task begins to run at once.
using RoutineMaker = std::function<Task<>()>;

class CoroutineHandler : public Component {
 public:
  // Starts the routine. If it throws, this is logged, and the routine counts as completed.
  RoutineId StartHandler(RoutineMaker routine);

  RoutineId Coroutine;
  bool IsCompleted = false, IsRunning = false;

 private:
  Task<> StartHandler_Async(RoutineMaker routine);
};

class CoroutineManager : public TSingleton<CoroutineManager> {
 public:
  void Initialize();  // has to be called before any routine is started
  // Starts the routine. The returned handler is destroyed one frame after the routine ends.
  Ref<CoroutineHandler> StartHandler(RoutineMaker routine);
  RoutineId Start(RoutineMaker routine);
  void Stop(Ref<CoroutineHandler> handler);  // stops the routine at once; no effect if it has ended

 private:
  friend TSingleton;
  CoroutineManager() = default;
  Ref<Node> mCoroutineRootObj;
};

// A routine for which another routine can wait: co_await request.Start(routine);
template <class T = void>
class CoroutineRequest {
 public:
  CoroutineRequest& Start(RoutineMaker routine) {
    Handler = CoroutineManager::Instance().StartHandler(std::move(routine));
    return *this;
  }
  void Stop() { CoroutineManager::Instance().Stop(Handler); }
  FrameWait operator co_await() const {
    return Until([handler = Handler] { return !handler || (handler->IsCompleted && !handler->IsRunning); });
  }

  Ref<CoroutineHandler> Handler;
};
