#include "engine/engine_state.h"

namespace {

struct Timer;
std::unordered_map<std::uint64_t, Timer*> timers;
Agenda agendas[2];
bool ringing = false;

double NowOf(Clocked clock) { return clock == Clocked::Game ? clocks.now : clocks.realNow; }

// Returns when a timer is due. A timer that is set by another timer's callback waits for the next frame, to prevent
// endless loops.
double Due(Clocked clock, double due) { return ringing ? std::max(due, NowOf(clock) + 2 * Clock::kExact) : due; }

struct Timer final : Agenda::Item, Follower {
  std::uint64_t number;
  double interval;  // seconds
  bool repeats;
  Clocked clock;
  std::function<void()> call;

  Timer(Object& owner, double seconds, bool repeats, Clocked clock, std::function<void()> call)
      : Follower(owner), interval(seconds), repeats(repeats), clock(clock), call(std::move(call)) {
    static std::uint64_t count = 0;
    timers[number = ++count] = this;
    agendas[int(clock)].Add(*this, Due(clock, NowOf(clock) + seconds));
  }
  ~Timer() { timers.erase(number); }
  void OwnerDestroyed() override { delete this; }
};

TimerId Start(Object& owner, double seconds, bool repeats, Clocked clock, std::function<void()> call) {
  if (owner.Destroyed()) return {};
  return {(new Timer(owner, std::max(seconds, 0.), repeats, clock, std::move(call)))->number};
}

// Calls a timer's function. The function is moved out of the timer first, because it may cancel its own timer.
void Ring(Timer* timer, double due) {
  auto call = std::move(timer->call);
  const std::uint64_t number = timer->number;
  if (timer->repeats) {
    agendas[int(timer->clock)].Add(*timer, Due(timer->clock, due + timer->interval));
  } else {
    delete timer;
  }
  Guarded("timer", call);
  if (auto left = timers.find(number); left != timers.end()) left->second->call = std::move(call);
}

}  // namespace

TimerId After(Object& owner, double seconds, std::function<void()> call, Clocked clock) {
  return Start(owner, seconds, false, clock, std::move(call));
}

TimerId Every(Object& owner, double seconds, std::function<void()> call, Clocked clock) {
  return Start(owner, seconds, true, clock, std::move(call));
}

void Cancel(TimerId& timer) {
  if (auto found = timers.find(std::exchange(timer.number, 0)); found != timers.end()) delete found->second;
}

std::size_t TimerCount() { return timers.size(); }

void RunTimers() {
  ringing = true;
  for (Clocked clock : {Clocked::Game, Clocked::Real}) {
    const double now = NowOf(clock) + Clock::kExact;
    Agenda& agenda = agendas[int(clock)];
    while (auto* timer = static_cast<Timer*>(agenda.FirstUntil(now))) Ring(timer, agenda.FirstDue());
  }
  ringing = false;
}

void EndTimers() {
  while (!timers.empty()) delete timers.begin()->second;
}
