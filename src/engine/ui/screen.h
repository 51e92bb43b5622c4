#pragma once
// The size for which the interface is designed, and its scale on the device's screen.

#include "engine/math.h"

constexpr Vec2 kDesign{720, 1560};

Vec2 ScreenSize();  // in pixels
// screen pixels per unit of the interface; the whole design (kDesign) fits on the screen, whatever its shape
float PixelsPerUnit();
