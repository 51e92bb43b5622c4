#pragma once
// 50 paylines. Orbs are symbols with a prize. Three of them win the link bonus: respins in which orbs stay, and each
// column spins on its own. Three scatters win free games or the link bonus, and the player finds out by picking one of
// two books. Orbs also fill a meter for steps on a map.

#include "protocol/Theme1005.msg.h"
#include "rules/theme10005/witch.h"

namespace Theme10005 {

using namespace Witch;

enum Boards { BaseBoard, FreeBoard, LinkBoard, kBoards };
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, kScatter, kWild};

}  // namespace Theme10005
