#pragma once
// 20 paylines. Three scatters, which look like sirens, win free games with sticky wilds. Three locks win a heist: the
// player opens safes in one of three places.

#include "rules/theme10003/heist.h"

namespace Theme10003 {

using namespace Heist;

constexpr const char* kMachine = "10003";
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9};

enum Board { BaseBoard, FreeBoard };

}  // namespace Theme10003
