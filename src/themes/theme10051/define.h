#pragma once
// All bubbles turn into the same symbol. Treats from the bubbles feed four frogs; what the frogs then bring is in
// rules/theme10051/frog_choir.h.

#include "rules/theme10051/frog_choir.h"

namespace Theme10051 {

constexpr const char* kMachine = "10051";
// kTimesWild: a wild with a multiplier, in the red frog's free games.
constexpr int kBubble = 40, kWild = 1001, kTimesWild = 1002;
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, kBubble, kWild, kTimesWild};

enum Boards { BaseBoard, FreeBoard };

}  // namespace Theme10051
