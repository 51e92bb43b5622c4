#pragma once
// A function that is called for each press of an enabled button. The game sets it, to play an animation and a sound.

#include "engine/ui/controls.h"

inline void (*answerPress)(Button& button, const PointerEvent& press) = nullptr;
