#pragma once
// How what covers a machine for a while comes and goes: in and out with a little swing.

#include "engine/animator.h"

constexpr float kPopOutTime = 0.35F;  // seconds

// Unless its screen has a motion of its own. From `firstClosing` on, its "IntState" leads out.
void GivePopMotion(Animator& root, int firstClosing);
void Breathe(Node& button, bool breathes = true);  // while it waits for a press
