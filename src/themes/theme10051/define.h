#pragma once
// All bubbles on the reels turn into the same symbol. Some contain food for frogs, which bring free games or a wheel.

#include "rules/theme10051/frog_choir.h"

namespace Theme10051 {

constexpr const char* kMachine = "10051";
// kTimesWild: a wild with a multiplier.
constexpr int kBubble = 40, kWild = 1001, kTimesWild = 1002;
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, kBubble, kWild, kTimesWild};

enum Boards { BaseBoard, FreeBoard };

}  // namespace Theme10051
