#pragma once
// Worker threads, which are asked to stop when the application ends. They can call the main thread by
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
  // The worker's function. If it runs for long, it has to return when `stop` is requested.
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
