#pragma once
// The animations with which dialogs over a machine open and close: in and out, with a little swing.

#include "engine/animator.h"

constexpr float kPopOutTime = 0.35F;  // seconds in which a dialog disappears

// Gives a dialog's animator the animations "in" and "out", unless the layout has its own. To close the dialog, the
// caller sets the animator's "IntState" to `firstClosing`, or to one of the nine numbers after it. This starts "out".
void GivePopMotion(Animator& root, int firstClosing);
void Breathe(Node& button, bool breathes = true);  // pulses while the button waits for a press
