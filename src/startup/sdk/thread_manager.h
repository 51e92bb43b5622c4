#pragma once
// Worker threads that are asked to stop when the application ends. They reach the main thread through
// Common::RunOnMainThread.

#include <any>
#include <functional>
#include <list>
#include <memory>
#include <mutex>
#include <stop_token>

#include "base/singleton.h"

class ThreadManager : public TBaseSingleton<ThreadManager> {
 public:
  // `stop` tells a worker that goes on and on when to return.
  using Action = std::function<void(const std::any& param, std::stop_token stop)>;
  struct Worker {
    std::stop_source stop;
  };
  using WorkerRef = std::shared_ptr<Worker>;

  WorkerRef CreateThread(Action action, std::any param = {});
  void CloseThread(const WorkerRef& thread);
  void Dispose();
  int Count() const;

 private:
  friend TSingleton;
  ThreadManager();

  std::list<WorkerRef> threadsList;
  mutable std::mutex _lock;
};
