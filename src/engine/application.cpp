#include "engine/application.h"

#include "engine/notice.h"
#include "engine/preferences.h"

namespace {

Notice<bool> onPause, onFocus;
Notice<> onQuit;
bool paused = false, focused = true, quitting = false;

}  // namespace

void Application::OnPause(Object& owner, std::function<void(bool)> call) { onPause.Add(owner, std::move(call)); }
void Application::OnFocus(Object& owner, std::function<void(bool)> call) { onFocus.Add(owner, std::move(call)); }
void Application::OnQuit(Object& owner, std::function<void()> call) { onQuit.Add(owner, std::move(call)); }

void Application::SetPaused(bool now) {
  if (std::exchange(paused, now) != now) onPause(now);
}

void Application::SetFocused(bool now) {
  if (std::exchange(focused, now) != now) onFocus(now);
}

void Application::Quit() {
  if (std::exchange(quitting, true)) return;
  onQuit();
  Preferences::Save();
}

bool Application::Paused() { return paused; }
bool Application::Focused() { return focused; }
bool Application::Quitting() { return quitting; }
