#pragma once
// A machine with 50 paylines. Orbs (symbols that pay coins) win respins, and fill a meter for steps on a map.

#include "protocol/Theme1005.msg.h"
#include "rules/theme10005/witch.h"

namespace Theme10005 {

using namespace Witch;

enum Boards { BaseBoard, FreeBoard, LinkBoard, kBoards };
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, kScatter, kWild};

}  // namespace Theme10005
