#pragma once
// Animations with which dialogs open and close.

#include "engine/animator.h"

constexpr float kPopOutTime = 0.35F;  // seconds in which a dialog disappears

// Gives a dialog opening and closing animations. The dialog closes when the animator's value "IntState" is set to
// `firstClosing`.
void GivePopMotion(Animator& root, int firstClosing);
void Breathe(Node& button, bool breathes = true);  // pulses while the button waits for a press
