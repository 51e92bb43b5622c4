#pragma once
// Six coins start a hold-and-spin. If one of them is a train, a small hold-and-spin around the train follows. In free
// games some cells stay until the end, and in each spin all of them turn into the same symbol.

#include "rules/theme10053/train_coins.h"

namespace Theme10053 {

using namespace TrainCoins;

constexpr const char* kMachine = "10053";
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, kScatter, kStaySymbol, kWild}, kJackpotSymbols = 3;

enum Board { BaseBoard, FreeBoard, LinkBoard, StayingBoard, RingBoard };

}  // namespace Theme10053
