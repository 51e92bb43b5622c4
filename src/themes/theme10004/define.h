#pragma once
// 25 lines. Three lamps bring a wheel, a princess on the first reel pays all coins, reels full of wilds fill a purse,
// and tigers lead along a map.

#include "protocol/Theme1004.msg.h"
#include "rules/theme10004/tigers.h"

namespace Theme10004 {

using namespace Tigers;

// Those of the map turn together.
enum Boards { BaseBoard, FreeBoard, PrincessBoard, MapBoard, UpperLeft, UpperRight, kAllBoards };

constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, kScatter, kPrincess};
constexpr int kFreeLamp = 13;    // the look of lamps in free games
constexpr int kLastWild = 1008;  // the others multiply
constexpr int kDiamond = 1010;   // of the small slot machine
constexpr int kSmallSymbols[] = {21, 22, 23, 24, 25, kDiamond};

std::int64_t GoldOf(int coin, std::int64_t bet);

}  // namespace Theme10004
