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
// Returns for each booster whether the player has won it for the next building's free games. The order is that of the
// boosters' numbers in the configuration.
std::array<bool, kBoosters> BoostersOf(const Slot2::TPiggyMapInfo& map);
// Returns the board for a building's free games. Two of the boosters open more of its rows.
SpinBoardType BoardOfBuilding(int stage, bool isOneRow, bool isTwoRow);

// Plans the anticipation. Three coins light all later reels. Three coins or piggies make the later reels turn longer. A
// key on the first reel does both for the last reel only, as a jackpot may land there. In free games, only the key
// counts.
enum RuleIndex { kCoins, kJackpot };
AnticipationPlan MarksOf(const std::vector<std::vector<int>>& reels, float seconds, bool isFree = false);

}  // namespace Theme10001
