#pragma once
// Coins start a bonus in which they stay on the board. In free games, some cells get a frame, and all framed cells show
// the same symbol.

#include "rules/theme10053/train_coins.h"

namespace Theme10053 {

using namespace TrainCoins;

constexpr const char* kMachine = "10053";
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, kScatter, kStaySymbol, kWild}, kJackpotSymbols = 3;

enum Board { BaseBoard, FreeBoard, LinkBoard, StayingBoard, RingBoard };

}  // namespace Theme10053
