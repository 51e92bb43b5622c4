#pragma once
// Tells listeners when the program is paused, gets or loses the focus, or ends. Main thread only.

#include <functional>

#include "engine/object.h"

namespace Application {

// Add a listener, which is removed when its owner is destroyed.
void OnPause(Object& owner, std::function<void(bool paused)> call);
void OnFocus(Object& owner, std::function<void(bool focused)> call);
void OnQuit(Object& owner, std::function<void()> call);

// Called by the window, the native layer or a test. The listeners are called only if the value has changed.
void SetPaused(bool paused);
void SetFocused(bool focused);
void Quit();  // calls the listeners of OnQuit, and saves the preferences; the program ends after this frame

bool Paused();
bool Focused();
bool Quitting();

}  // namespace Application
