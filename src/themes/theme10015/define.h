#pragma once
// Cannons on the reels shoot at the frames of three small boards. A broken frame opens its board for a hold-and-spin,
// in which cannons shoot from board to board.

#include "rules/theme10015/cannons.h"

namespace Theme10015 {

using namespace Cannons;

constexpr const char* kMachine = "10015";
constexpr int kFirstCannon = 21, kGrand = 3;
constexpr int kPlainSymbols[] = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10}, kWilds[] = {1001, 1002, 1003, 1005};

enum Board { BaseBoard, FirstSmall };

}  // namespace Theme10015
