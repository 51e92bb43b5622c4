#include "startup/sdk/thread_manager.h"

#include <thread>

#include "engine/frame.h"

namespace {

struct ThreadManagerBehaviour : Component {
  void OnDestroy() override { ThreadManager::Instance().Dispose(); }
};

}  // namespace

ThreadManager::ThreadManager() {
  Node* node = Node::Create("__ThreadManager__");
  node->KeepAcrossScenes();
  node->Add<ThreadManagerBehaviour>();
}

ThreadManager::WorkerRef ThreadManager::CreateThread(Action action, std::any param) {
  auto worker = std::make_shared<Worker>();
  {
    std::lock_guard lock(_lock);
    threadsList.push_back(worker);
  }
  // The thread is detached. So the program can end even if a worker doesn't react to `stop`.
  std::thread([this, worker, action = std::move(action), param = std::move(param)] {
    if (action) Guarded("worker thread", [&] { action(param, worker->stop.get_token()); });
    CloseThread(worker);
  }).detach();
  return worker;
}

void ThreadManager::CloseThread(const WorkerRef& thread) {
  std::lock_guard lock(_lock);
  if (std::erase(threadsList, thread)) thread->stop.request_stop();
}

void ThreadManager::Dispose() {
  std::lock_guard lock(_lock);
  for (const WorkerRef& worker : threadsList) worker->stop.request_stop();
  threadsList.clear();
}

int ThreadManager::Count() const {
  std::lock_guard lock(_lock);
  return int(threadsList.size());
}
