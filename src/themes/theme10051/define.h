#pragma once
// Bubbles turn into one and the same symbol. What was in them feeds four frogs: rules/theme10051/frog_choir.h says what
// for.

#include "rules/theme10051/frog_choir.h"

namespace Theme10051 {

constexpr const char* kMachine = "10051";
constexpr int kBubble = 40, kWild = 1001, kTimesWild = 1002;  // the latter in red's free games
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, kBubble, kWild, kTimesWild};

enum Boards { BaseBoard, FreeBoard };

}  // namespace Theme10051
