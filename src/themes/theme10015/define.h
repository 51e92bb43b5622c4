#pragma once
// Cannons on the reels shoot at three small boards. A board whose frame breaks plays respins in which coins stay.

#include "rules/theme10015/cannons.h"

namespace Theme10015 {

using namespace Cannons;

constexpr const char* kMachine = "10015";
constexpr int kFirstCannon = 21, kGrand = 3;
constexpr int kPlainSymbols[] = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10}, kWilds[] = {1001, 1002, 1003, 1005};

enum Board { BaseBoard, FirstSmall };

}  // namespace Theme10015
