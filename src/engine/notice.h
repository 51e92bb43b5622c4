#pragma once
// A list of callbacks. A call reaches those that were there when it began and are still there when their turn comes;
// one that fails is logged, and the others follow.

#include <atomic>
#include <functional>
#include <memory>
#include <vector>

#include "engine/log.h"
#include "engine/object.h"

template <class... Args>
class Notice {
 public:
  using Call = std::function<void(Args...)>;

  // The number removes it again.
  int Add(Call call) { return Add(nullptr, std::move(call)); }
  int Add(Object& owner, Call call) {  // ends with its owner
    std::erase_if(entries_, [](const auto& entry) { return entry->owned && !entry->owner; });
    return Add(&owner, std::move(call));
  }
  void Remove(int number) {
    std::erase_if(entries_, [&](const auto& entry) {
      if (entry->number != number) return false;
      entry->gone = true;
      return true;
    });
  }
  void Clear() {
    for (auto& entry : entries_) entry->gone = true;
    entries_.clear();
  }
  bool Empty() const { return entries_.empty(); }

  // The notice may end meanwhile: nothing of it is used after the first call.
  void operator()(Args... args) const {
    if (entries_.empty()) return;
    for (const auto& entry : std::vector(entries_)) {
      if (entry->gone || (entry->owned && !entry->owner)) continue;
      try {
        entry->call(args...);
      } catch (...) {
        LogException(std::current_exception(), "callback");
      }
    }
  }

 private:
  struct Entry {
    int number;
    bool owned;
    Ref<Object> owner;
    Call call;
    std::atomic<bool> gone = false;  // a copy of the notice may be called on another thread
  };
  int Add(Object* owner, Call call) {
    entries_.push_back(std::make_shared<Entry>(++count_, owner != nullptr, Ref<Object>(owner), std::move(call)));
    return count_;
  }
  std::vector<std::shared_ptr<Entry>> entries_;
  int count_ = 0;
};
