#pragma once
// The machine has 25 paylines. Three scatters (lamps) win a wheel, and tigers fill the map's meter.

#include "protocol/Theme1004.msg.h"
#include "rules/theme10004/tigers.h"

namespace Theme10004 {

using namespace Tigers;

// MapBoard, UpperLeft and UpperRight spin together.
enum Boards { BaseBoard, FreeBoard, PrincessBoard, MapBoard, UpperLeft, UpperRight, kAllBoards };

constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, kScatter, kPrincess};
// In free games, the scatters (lamps) have this picture.
constexpr int kFreeLamp = 13;
constexpr int kLastWild = 1008;  // the wilds after kWild, up to this one, multiply wins
constexpr int kDiamond = 1010;   // a symbol of the small slot machines on the map
constexpr int kSmallSymbols[] = {21, 22, 23, 24, 25, kDiamond};

std::int64_t GoldOf(int coin, std::int64_t bet);

}  // namespace Theme10004
