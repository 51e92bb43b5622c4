#pragma once
// 50 lines. Wilds stay in free games and respins, where they multiply; they also fill a basket that leads through the
// woods, from pie to pie and from house to house.

#include "rules/theme10002/redcap.h"

namespace Theme10002 {

using namespace Redcap;

constexpr const char* kMachine = "10002";
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11};

constexpr int kWildLands = 10;  // what has landed on a reel of the base game: an apple; else its moon, by its reel

enum Board { BaseBoard, FreeBoard, RespinBoard };

}  // namespace Theme10002
