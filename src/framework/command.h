#pragma once

#include "framework/architecture.h"

inline namespace Ostrel {

class AbstractCommand : public InArchitecture<ICommand> {
 public:
  void Execute() override { OnExecute(); }

 protected:
  virtual void OnExecute() = 0;
};

template <class T>
class AbstractQuery : public InArchitecture<IQuery<T>> {
 public:
  T Do() override { return OnDo(); }

 protected:
  virtual T OnDo() = 0;
};

// A command that only sends its event: using EnterThemeCommand = Publish<EnterThemeEvent>. The command's arguments
// become the event's fields: SendCommand<EnterThemeCommand>(5).
template <class Event>
class Publish final : public AbstractCommand {
 public:
  Event event;

  template <class... Args>
  requires std::constructible_from<Event, Args...>
  explicit Publish(Args&&... args) : event(std::forward<Args>(args)...) {}

 protected:
  void OnExecute() override { SendEvent(event); }
};

}  // namespace Ostrel
