#pragma once
// Reads the machine's own data from the server's replies, and derives boards, boosters and anticipation from it.
// Nothing here changes the screen.

#include "protocol/message.h"
#include "slot/machine/anticipation.h"
#include "themes/theme10001/define.h"

namespace Theme10001 {

// The machine's own parts of the last reply; never null.
msg::Sub<Slot2::TPiggyMapInfo> Map();
msg::Sub<Slot2::TPiggyFreeGame> FreeGame();

int Stage();  // the last step that the piggy has reached; 0: the map's start
// Tells for each booster, in the order of the boxes, whether it was won for the next building.
std::array<bool, kBoosters> BoostersOf(const Slot2::TPiggyMapInfo& map);
// Returns the board for a building's free games. Two of the boosters open more of its rows.
SpinBoardType BoardOfBuilding(int stage, bool isOneRow, bool isTwoRow);

// Anticipation: three coins light all later reels, and these turn longer after three coins or piggies. With a key on
// the first reel, only the last reel is lit and turns longer. In free games, only the key counts.
enum RuleIndex { kCoins, kJackpot };
AnticipationPlan MarksOf(const std::vector<std::vector<int>>& reels, float seconds, bool isFree = false);

}  // namespace Theme10001
