#pragma once
// Candies fly into three pumpkins. A pumpkin that opens wins free games, and its candies improve the games.

#include "rules/theme10020/candies.h"

namespace Theme10020 {

constexpr const char* kMachine = "10020";
constexpr int kWild = 1001;
constexpr int kPaying[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10};
enum Board { BaseBoard, FreeBoard, kBoards };

}  // namespace Theme10020
