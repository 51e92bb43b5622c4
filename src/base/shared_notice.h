#pragma once
// A list of listeners, like Notice (engine/notice.h), that can be used on all threads.

#include <mutex>

#include "engine/notice.h"

template <class... Args>
class SharedNotice {
 public:
  using Call = typename Notice<Args...>::Call;

  // Returns the listener's number, which Remove takes.
  int Add(Call call) {
    std::lock_guard lock(lock_);
    return notice_.Add(std::move(call));
  }
  int Add(Object& owner, Call call) {  // the listener is removed when `owner` is destroyed; main thread only
    std::lock_guard lock(lock_);
    return notice_.Add(owner, std::move(call));
  }
  void Remove(int number) {
    std::lock_guard lock(lock_);
    notice_.Remove(number);
  }
  void Clear() {
    std::lock_guard lock(lock_);
    notice_.Clear();
  }

  void operator()(Args... args) const {
    std::unique_lock lock(lock_);
    const Notice<Args...> now = notice_;
    lock.unlock();
    now(args...);
  }

 private:
  mutable std::mutex lock_;
  Notice<Args...> notice_;
};
