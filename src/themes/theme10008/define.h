#pragma once
// Six coins win respins with helpers: symbols that pay or multiply coins. Wilds fill a chest, which opens a jackpot
// game.

#include "rules/theme10008/helper_respins.h"

namespace Theme10008 {

constexpr int kWild = 1001, kScatter = 1002, kCoin = 3000;
constexpr int kSymbols[] = {1,  2,  3,  4,     5,        6,    7,    8,    9,    10,   11,  21,
                            22, 23, 24, kWild, kScatter, 2001, 2002, 2003, 2004, 2005, 2006};
constexpr int kCoinsForRespins = 6;

enum Board { BaseBoard, FreeBoard, RespinBoard };

void Play(const char* sound);

}  // namespace Theme10008
