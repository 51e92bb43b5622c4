#pragma once
// The size of the device's screen.

#include "engine/math.h"

constexpr Vec2 kDesign{720, 1560};

Vec2 ScreenSize();      // in pixels
float PixelsPerUnit();  // at which the whole design is visible, whatever the screen's shape
