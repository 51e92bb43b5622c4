#pragma once
// What the game adds to each press of a button that can be used: how it looks and sounds under the finger.

#include "engine/ui/controls.h"

inline void (*answerPress)(Button& button, const PointerEvent& press) = nullptr;
