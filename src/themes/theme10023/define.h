#pragma once
// Flying saucers collect wilds, and later drop wilds onto the reels.

#include "rules/theme10023/saucers.h"

namespace Theme10023 {

constexpr const char* kMachine = "10023";
constexpr int kPaying[] = {1, 2, 3, 4, 5, 6, 7, 8, 9};
enum Board { BaseBoard, FreeBoard, kBoards };

}  // namespace Theme10023
