#pragma once
// 50 paylines. Orbs stay while their columns spin again (the link bonus). Scatters win free games or that bonus, hidden
// in two books. Orbs also fill the meter of a map.

#include "protocol/Theme1005.msg.h"
#include "rules/theme10005/witch.h"

namespace Theme10005 {

using namespace Witch;

enum Boards { BaseBoard, FreeBoard, LinkBoard, kBoards };
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, kScatter, kWild};

}  // namespace Theme10005
