#pragma once
// Runs functions on other threads.

#include <chrono>
#include <exception>
#include <functional>
#include <memory>

#include "engine/operation.h"

// Work on another thread, started from the main thread. Await it, then call Check(). The awaiting task continues at the
// beginning of a frame.
class PoolWork : public Operation {
 public:
  void Check() const {  // throws the exception with which the work ended, if any
    if (failure_) std::rethrow_exception(failure_);
  }

 private:
  friend std::shared_ptr<PoolWork> RunOnPool(std::function<void()> work);
  std::exception_ptr failure_;
};
std::shared_ptr<PoolWork> RunOnPool(std::function<void()> work);

class PoolTimer;
// Runs `work` on another thread after `time`, unless the timer is cancelled before.
std::shared_ptr<PoolTimer> RunOnPoolAfter(std::chrono::milliseconds time, std::function<void()> work);
void Cancel(const std::shared_ptr<PoolTimer>& timer);
