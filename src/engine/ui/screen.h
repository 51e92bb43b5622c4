#pragma once
// The device's screen as the interface sees it.

#include "engine/math.h"

constexpr Vec2 kDesign{720, 1560};

Vec2 ScreenSize();      // in pixels
float PixelsPerUnit();  // of the world: the whole design is to be seen, whatever the screen's shape
