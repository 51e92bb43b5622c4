#pragma once
// What the piggy machine reads out of the answers, and what follows from it. None of it knows a screen.

#include "protocol/message.h"
#include "slot/machine/anticipation.h"
#include "themes/theme10001/define.h"

namespace Theme10001 {

// The machine's part of the last answer; never absent.
msg::Sub<Slot2::TPiggyMapInfo> Map();
msg::Sub<Slot2::TPiggyFreeGame> FreeGame();

int Stage();  // the map's last step that was reached
// Those that the boxes brought for the next building, in the order of the boxes.
std::array<bool, kBoosters> BoostersOf(const Slot2::TPiggyMapInfo& map);
// Each building of the map has a board for its free game, of which boosters open more rows.
SpinBoardType BoardOfBuilding(int stage, bool isOneRow, bool isTwoRow);

// Three coins light up all reels that follow, and piggies help to make these late. A key on the first reel makes only
// the last one late; in free games nothing else does.
enum Hope { kCoins, kJackpot };
ReelMarks MarksOf(const std::vector<std::vector<int>>& reels, float seconds, bool isFree = false);

}  // namespace Theme10001
