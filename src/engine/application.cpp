#include "engine/application.h"

#include "engine/frame.h"
#include "engine/preferences.h"

namespace {

// They are told on a snapshot: a call may add listeners, or end the owner of another.
template <class... Args>
class Listeners {
 public:
  void Add(Object& owner, std::function<void(Args...)> call) {
    std::erase_if(all_, [](const auto& listener) { return !listener.owner; });
    all_.push_back({&owner, std::move(call)});
  }
  void Tell(const char* what, Args... args) {
    for (const auto& listener : std::vector(all_))
      if (listener.owner) Guarded(what, [&] { listener.call(args...); });
  }

 private:
  struct Listener {
    Ref<Object> owner;
    std::function<void(Args...)> call;
  };
  std::vector<Listener> all_;
};

Listeners<bool> onPause, onFocus;
Listeners<> onQuit;
bool paused = false, focused = true, quitting = false;

}  // namespace

void Application::OnPause(Object& owner, std::function<void(bool)> call) { onPause.Add(owner, std::move(call)); }
void Application::OnFocus(Object& owner, std::function<void(bool)> call) { onFocus.Add(owner, std::move(call)); }
void Application::OnQuit(Object& owner, std::function<void()> call) { onQuit.Add(owner, std::move(call)); }

void Application::SetPaused(bool now) {
  if (std::exchange(paused, now) != now) onPause.Tell("application pause", now);
}

void Application::SetFocused(bool now) {
  if (std::exchange(focused, now) != now) onFocus.Tell("application focus", now);
}

void Application::Quit() {
  if (std::exchange(quitting, true)) return;
  onQuit.Tell("application quit");
  Preferences::Save();
}

bool Application::Paused() { return paused; }
bool Application::Focused() { return focused; }
bool Application::Quitting() { return quitting; }
