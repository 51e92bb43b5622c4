#pragma once
// Coins begin a hold-and-spin; with a train among them a small one follows around it. In free games some cells stay
// until their end, and all of them turn into the same symbol.

#include "rules/theme10053/train_coins.h"

namespace Theme10053 {

using namespace TrainCoins;

constexpr const char* kMachine = "10053";
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, kScatter, kStays, kWild}, kJackpotSymbols = 3;

enum Board { BaseBoard, FreeBoard, LinkBoard, StayingBoard, RingBoard };

}  // namespace Theme10053
