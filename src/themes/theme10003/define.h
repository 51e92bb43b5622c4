#pragma once
// The machine has 20 paylines. Three scatters (sirens) win free games, and three locks win a heist.

#include "rules/theme10003/heist.h"

namespace Theme10003 {

using namespace Heist;

constexpr const char* kMachine = "10003";
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9};

enum Board { BaseBoard, FreeBoard };

}  // namespace Theme10003
