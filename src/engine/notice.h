#pragma once
// A list of callbacks. Those added during a call are called next time; those removed during a call are not called any
// more. If a callback throws, this is logged, and the others are still called.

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

  // Returns a number for Remove.
  int Add(Call call) { return Add(nullptr, std::move(call)); }
  int Add(Object& owner, Call call) { return Add(&owner, std::move(call)); }  // removed when its owner is destroyed
  void Remove(int number) {
    Drop([&](const Entry& entry) { return entry.number == number; });
  }
  void Clear() {
    Drop([](const Entry&) { return true; });
  }
  bool Empty() const { return !entries_ || entries_->empty(); }

  // Calls all callbacks. One of them may destroy the notice, so no member is used after the first call.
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
    if (entries_)  // without an owner, this may be another thread, which must not check the others' owners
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

  std::shared_ptr<const Entries> entries_;  // replaced, never changed: so a running call keeps its list
  int count_ = 0;
};
