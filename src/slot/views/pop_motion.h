#pragma once
// The animations with which dialogs over a machine open and close: in and out, with a little swing.

#include "engine/animator.h"

constexpr float kPopOutTime = 0.35F;  // seconds in which a dialog disappears

// Adds these animations, unless the screen has its own. An "IntState" from `firstClosing` on closes the dialog.
void GivePopMotion(Animator& root, int firstClosing);
void Breathe(Node& button, bool breathes = true);  // pulses while the button waits for a press
