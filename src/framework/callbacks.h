#pragma once
// Lists of callbacks. A callback is removed when its owner is destroyed.

#include <memory>
#include <utility>
#include <vector>

#include "engine/object.h"

inline namespace Ostrel {

// Returned when a callback is registered. Only needed to remove the callback before its owner is destroyed.
class Subscription {
 public:
  void UnRegister();  // a second call does nothing

 private:
  friend class CallbackList;
  struct Entry;
  std::weak_ptr<Entry> entry_;
};

class CallbackList {
 public:
  CallbackList() = default;
  CallbackList(const CallbackList&) = delete;
  ~CallbackList();

  // Adds a callback that has a parameter of type const T&, or no parameter.
  template <class T, class F>
  Subscription Add(Object& owner, F call) {
    return Join(owner, std::unique_ptr<Function>(new Taking<T, F>(std::move(call))));
  }

  // Calls all callbacks in the order of their registration. If a callback throws, the remaining ones aren't called.
  // Changes during the call:
  // - an added callback isn't called before the next Call
  // - a removed callback is still called this time
  // - a callback whose owner is destroyed is skipped
  void Call(const void* argument) const;

 private:
  friend class Subscription;
  struct Function {
    virtual ~Function() = default;
    virtual void Call(const void* argument) = 0;
  };
  template <class T, class F>
  struct Taking final : Function {
    F call;
    explicit Taking(F call) : call(std::move(call)) {}
    void Call(const void* argument) override {
      if constexpr (requires { call(); })
        call();
      else
        call(*static_cast<const T*>(argument));
    }
  };
  using Entries = std::vector<std::shared_ptr<Subscription::Entry>>;

  Subscription Join(Object& owner, std::unique_ptr<Function> function);
  void Remove(Subscription::Entry& entry);
  Entries& Changeable();
  std::shared_ptr<Entries> entries_;  // shared with calls in progress, which go on with the old list if it changes
};

// A list of callbacks that all get an argument of type T.
template <class T>
class EasyEvent {
 public:
  template <class F>
  Subscription Register(Object& owner, F onEvent) {
    return list_.Add<T>(owner, std::move(onEvent));
  }
  void Trigger(const T& value) const { list_.Call(&value); }

 private:
  CallbackList list_;
};

}  // namespace Ostrel
