#pragma once
// A list of callbacks, which are called together. An exception in one callback is logged, and doesn't stop the others.

#include <algorithm>
#include <atomic>
#include <functional>
#include <iterator>
#include <memory>
#include <vector>

#include "engine/log.h"
#include "engine/object.h"

template <class... Args>
class Notice {
 public:
  using Call = std::function<void(Args...)>;

  // Adds a callback, and returns its number for Remove.
  int Add(Call call) { return Add(nullptr, std::move(call)); }
  // the callback is removed when `owner` is destroyed
  int Add(Object& owner, Call call) { return Add(&owner, std::move(call)); }
  void Remove(int number) {
    Drop([&](const Entry& entry) { return entry.number == number; });
  }
  void Clear() {
    Drop([](const Entry&) { return true; });
  }
  bool Empty() const { return !entries_ || entries_->empty(); }

  // Calls all callbacks. One of them may destroy this object, so no member is used after the first callback.
  void operator()(Args... args) const {
    const std::shared_ptr<const Entries> now = entries_;
    if (!now) return;
    for (const auto& entry : *now) {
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
    std::atomic<bool> gone = false;  // atomic, because a copy of the notice may be called on another thread
  };
  using Entries = std::vector<std::shared_ptr<Entry>>;

  int Add(Object* owner, Call call) {
    Entries entries;
    // Leaves out callbacks whose owner was destroyed. Without `owner`, keeps them: this call may run on another thread,
    // which must not check owners.
    if (entries_)
      std::ranges::copy_if(*entries_, std::back_inserter(entries),
                           [&](const auto& entry) { return !owner || !entry->owned || entry->owner; });
    entries.push_back(std::make_shared<Entry>(++count_, owner != nullptr, Ref<Object>(owner), std::move(call)));
    entries_ = std::make_shared<Entries>(std::move(entries));
    return count_;
  }
  template <class Test>
  void Drop(Test doomed) {
    if (!entries_) return;
    Entries entries = *entries_;
    std::erase_if(entries, [&](const auto& entry) {
      if (!doomed(*entry)) return false;
      entry->gone = true;
      return true;
    });
    entries_ = std::make_shared<Entries>(std::move(entries));
  }

  // this list is replaced, never changed, so that a running call can finish with the old one
  std::shared_ptr<const Entries> entries_;
  int count_ = 0;
};
