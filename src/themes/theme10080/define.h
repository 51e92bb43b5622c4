#pragma once
// Features:
// - three scatters let the player choose between free games and a bonus
// - six bonus symbols start the bonus
// - in the bonus, train cars land, and join into blocks that pay

#include "rules/theme10080/train_blocks.h"

namespace Theme10080 {

using namespace TrainBlocks;

constexpr const char* kMachine = "10080";
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, kScatter, kBonus, kMore, kTwo, kCar, kWild};

enum Board { BaseBoard, FreeBoard, ChoiceBoard, FiveColumns, UpperFive, SevenColumns, UpperSeven };

}  // namespace Theme10080
