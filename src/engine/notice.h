#pragma once
// A list of callbacks. A call reaches those that were there when it began and are still there when their turn comes;
// one that fails is logged, and the others follow.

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

  // The number removes it again.
  int Add(Call call) { return Add(nullptr, std::move(call)); }
  int Add(Object& owner, Call call) { return Add(&owner, std::move(call)); }  // ends with its owner
  void Remove(int number) {
    Drop([&](const Entry& entry) { return entry.number == number; });
  }
  void Clear() {
    Drop([](const Entry&) { return true; });
  }
  bool Empty() const { return !entries_ || entries_->empty(); }

  // The notice may end meanwhile: nothing of it is used after the first call.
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
    std::atomic<bool> gone = false;  // a copy of the notice may be called on another thread
  };
  using Entries = std::vector<std::shared_ptr<Entry>>;

  int Add(Object* owner, Call call) {
    Entries entries;
    if (entries_)  // who comes without an owner may come on another thread, which must not look at the others' owners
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

  std::shared_ptr<const Entries> entries_;  // never changed, but replaced: a call keeps the list that it began with
  int count_ = 0;
};
