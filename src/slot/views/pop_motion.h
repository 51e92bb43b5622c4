#pragma once
// The animations with which dialogs over a machine open and close: in and out, with a little swing.

#include "engine/animator.h"

constexpr float kPopOutTime = 0.35F;  // seconds in which a dialog disappears

// Gives a dialog's animator the animations "in" and "out", unless the layout has its own. "out" closes the dialog. It
// starts when the animator's value "IntState" is set to `firstClosing` or one of the next numbers.
void GivePopMotion(Animator& root, int firstClosing);
void Breathe(Node& button, bool breathes = true);  // pulses while the button waits for a press
