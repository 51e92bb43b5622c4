#pragma once
// Lists of callbacks. A callback ends with its owner; nobody has to take it out by hand.

#include <memory>
#include <utility>
#include <vector>

#include "engine/object.h"

inline namespace Ostrel {

// What a registration gives back, for the few that must end before their owner does.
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

  // `call` takes a const T&, or nothing.
  template <class T, class F>
  Subscription Add(Object& owner, F call) {
    return Join(owner, std::unique_ptr<Function>(new Taking<T, F>(std::move(call))));
  }

  // Calls the list as it stands now, in its order: who joins meanwhile hears the next call, who is taken out still
  // hears this one, and who is destroyed hears nothing more. A callback that fails ends the call, and the caller gets
  // the failure.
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
  std::shared_ptr<Entries> entries_;  // shared with the calls that are under way
};

// The same for one kind of argument.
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
