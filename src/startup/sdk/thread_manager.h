#pragma once
// Runs functions on worker threads. These functions use Common::RunOnMainThread to call something on the main thread.

#include <any>
#include <functional>
#include <list>
#include <memory>
#include <mutex>
#include <stop_token>

#include "base/singleton.h"

class ThreadManager : public TBaseSingleton<ThreadManager> {
 public:
  // The function that a worker runs. If it takes long, it has to check `stop`, and return when a stop is requested.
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
