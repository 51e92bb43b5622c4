#include "base/coroutines.h"

#include "base/util_tool.h"
#include "engine/log.h"

RoutineId CoroutineHandler::StartHandler(RoutineMaker routine) {
  IsCompleted = false;
  IsRunning = true;
  Coroutine = StartRoutine(StartHandler_Async(std::move(routine)));
  return Coroutine;
}

Task<> CoroutineHandler::StartHandler_Async(RoutineMaker routine) {
  try {
    co_await routine();
  } catch (...) {
    LogException(std::current_exception(), "routine");
  }
  IsCompleted = true;
  IsRunning = false;
  co_await NextFrame();
  CoroutineManager::Instance().Stop(this);
}

void CoroutineManager::Initialize() {
  mCoroutineRootObj = Node::Create("___CoroutineRoot");
  mCoroutineRootObj->KeepAcrossScenes();
}

Ref<CoroutineHandler> CoroutineManager::StartHandler(RoutineMaker routine) {
  Ref<CoroutineHandler> handler = UtilTool::CreateGameObject("coroutine", &*mCoroutineRootObj)->Add<CoroutineHandler>();
  handler->StartHandler(std::move(routine));
  return handler;
}

RoutineId CoroutineManager::Start(RoutineMaker routine) {
  const Ref<CoroutineHandler> handler = StartHandler(std::move(routine));
  return handler ? handler->Coroutine : RoutineId{};
}

void CoroutineManager::Stop(Ref<CoroutineHandler> handler) {
  if (!handler) return;
  CoroutineHandler& stopped = *handler;
  stopped.StopAllRoutines();
  stopped.Coroutine = {};
  stopped.node->Destroy();
}
