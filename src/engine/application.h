#pragma once
// The program as the player's device sees it: put aside, brought back, ended. Main thread only.

#include <functional>

#include "engine/object.h"

namespace Application {

// Each ends with its owner. They are called in the order in which they were added.
void OnPause(Object& owner, std::function<void(bool paused)> call);
void OnFocus(Object& owner, std::function<void(bool focused)> call);
void OnQuit(Object& owner, std::function<void()> call);

// Told by the window, the native layer or a test. Each counts only when it changes something.
void SetPaused(bool paused);
void SetFocused(bool focused);
void Quit();  // calls OnQuit, saves the preferences; the program ends after this frame

bool Paused();
bool Focused();
bool Quitting();

}  // namespace Application
