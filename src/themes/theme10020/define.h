#pragma once
// Stacks, which cover cells while the reels turn, hide candies. These fly into three pumpkins. A pumpkin that opens
// wins free games, and improves them by what it contains.

#include "rules/theme10020/candies.h"

namespace Theme10020 {

constexpr const char* kMachine = "10020";
constexpr int kWild = 1001;
constexpr int kPaying[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10};
enum Board { BaseBoard, FreeBoard, kBoards };

}  // namespace Theme10020
