#pragma once
// Called for each press of an enabled button: the game adds its animation and its sound.

#include "engine/ui/controls.h"

inline void (*answerPress)(Button& button, const PointerEvent& press) = nullptr;
