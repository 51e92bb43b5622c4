#pragma once
// Reads the machine's own data from the server's replies. Nothing here changes the screen.

#include "protocol/message.h"
#include "slot/machine/anticipation.h"
#include "themes/theme10001/define.h"

namespace Theme10001 {

// The machine's own parts of the last reply; never null.
msg::Sub<Slot2::TPiggyMapInfo> Map();
msg::Sub<Slot2::TPiggyFreeGame> FreeGame();

int Stage();  // the last step that the piggy has reached; 0: the map's start
// Boosters are extras for the free games that are won on the map. Returns for each booster whether the player has it.
std::array<bool, kBoosters> BoostersOf(const Slot2::TPiggyMapInfo& map);
// Returns the board for a building's free games. `isOneRow`, `isTwoRow`: boosters that open more rows.
SpinBoardType BoardOfBuilding(int stage, bool isOneRow, bool isTwoRow);

// Why a reel turns longer, or has a special landing sound.
enum RuleIndex { kCoins, kJackpot };
// Plans which reels turn longer, and which get a light around them.
// - After three coins, all later reels get a light.
// - After three coins or piggies, the later reels turn longer.
// - After a key on the first reel, only the last reel gets a light and turns longer, as a jackpot may land there.
// In free games, only the rule for keys is used.
AnticipationPlan MarksOf(const std::vector<std::vector<int>>& reels, float seconds, bool isFree = false);

}  // namespace Theme10001
