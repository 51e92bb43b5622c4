#pragma once
// Three scatters let the player choose between free games and a bonus. Six bonus symbols start this bonus, too. In the
// bonus, train cars land on a board, and adjacent cars join into blocks. Trains come and pay for the large blocks.

#include "rules/theme10080/train_blocks.h"

namespace Theme10080 {

using namespace TrainBlocks;

constexpr const char* kMachine = "10080";
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, kScatter, kBonus, kMore, kTwo, kCar, kWild};

enum Board { BaseBoard, FreeBoard, ChoiceBoard, FiveColumns, UpperFive, SevenColumns, UpperSeven };

}  // namespace Theme10080
