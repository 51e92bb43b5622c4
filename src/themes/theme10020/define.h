#pragma once
// Stacks cover cells until the reels have stopped. Candies below them fly into three pumpkins. When a pumpkin opens, it
// wins free games, and the candies in it improve them: more spins, fewer low symbols or larger jackpots.

#include "rules/theme10020/candies.h"

namespace Theme10020 {

constexpr const char* kMachine = "10020";
constexpr int kWild = 1001;
constexpr int kPaying[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10};
enum Board { BaseBoard, FreeBoard, kBoards };

}  // namespace Theme10020
