#include "engine/engine_state.h"

namespace {

// `co_await OwnStep{}` returns the Step of the running task, with which the task can be stopped later.
struct OwnStep {
  Step* step = nullptr;
  bool await_ready() const { return false; }
  template <class Promise>
  bool await_suspend(std::coroutine_handle<Promise> own) {
    step = &own.promise();
    return false;
  }
  Step* await_resume() const { return step; }
};

template <class Body>
void Call(const Component& component, const char* callback, Body call) {
  try {
    call();
  } catch (...) {
    Engine::State::ReportCallback(component, callback);
  }
}

}  // namespace

// An entry in the component's list of running routines. The entry is removed when the routine's task ends.
struct Component::Routine {
  Component& owner;
  RoutineId id;
  Step* step;
  Routine* next;
  Routine** link;

  Routine(Component& owner, RoutineId id, Step* step)
      : owner(owner), id(id), step(step), next(owner.routines_), link(&owner.routines_) {
    if (next) next->link = &next;
    owner.routines_ = this;
  }
  Routine(const Routine&) = delete;
  ~Routine() { Forget(); }
  void Forget() {
    if (!link) return;
    *link = next;
    if (next) next->link = link;
    link = nullptr;
  }
  void Stop() {
    Forget();
    step->Stop();
  }
};

Component::~Component() {
  if (node) node->Unpin();
}

Task<> Component::Run(Component& self, Task<> task, RoutineId id) {
  Routine routine(self, id, co_await OwnStep{});
  co_await task;
}

RoutineId Component::StartRoutine(Task<> task) {
  static std::uint64_t count = 0;
  if (!ShouldRun()) return {};
  RoutineId id{++count};
  Run(*this, std::move(task), id).Detach();
  return id;
}

void Component::StopRoutine(RoutineId id) {
  for (Routine* routine = routines_; routine; routine = routine->next)
    if (routine->id.number == id.number) return routine->Stop();
}

void Component::StopAllRoutines() {
  while (routines_) routines_->Stop();
}

void Component::SetEnabled(bool enabled) {
  enabled_ = enabled;
  UpdateRunning();
}

bool Component::ShouldRun() const { return enabled_ && node->active_ && !Destroyed(); }

void Component::Wake() {
  if (woken_ || Destroyed() || !node->active_) return;
  woken_ = true;
  Call(*this, "OnWake", [this] { OnWake(); });
}

// Calls OnEnable or OnDisable if the component's state has changed. Changes made by these callbacks take effect after
// they have returned.
void Component::UpdateRunning() {
  if (changing_ && !Destroyed() && !node->Destroyed()) return;
  const bool within = std::exchange(changing_, true);
  Wake();
  for (int changes = 0; ShouldRun() != running_; ++changes) {
    if (changes == Node::kMostChanges) {
      LogError(node->name + " has a component that is switched on and off without end");
      break;
    }
    running_ = !running_;
    if (running_) {
      JoinFrames();
      Call(*this, "OnEnable", [this] { OnEnable(); });
    } else {
      LeaveFrames();
      StopAllRoutines();
      Call(*this, "OnDisable", [this] { OnDisable(); });
    }
  }
  if (!running_) StopAllRoutines();
  changing_ = within;
}

void Component::JoinFrames() {
  auto& calls = Engine::Current().state().calls;
  if (!started_) return calls[kStart].Add(*this);
  for (int hook = kFixedFrame; hook < kHooks; ++hook)
    if (kind_->hooks >> hook & 1) calls[hook].Add(*this);
}

void Component::LeaveFrames() {
  auto& calls = Engine::Current().state().calls;
  for (auto& list : calls) list.Remove(*this);
}

void Component::BeforeDestroy() {
  UpdateRunning();
  std::erase(node->components_, this);
}
