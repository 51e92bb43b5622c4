#pragma once
// A game for the whole table. Players win seats with a symbol on the reels. The game begins when all seats are taken.

#include "protocol/Social1.msg.h"
#include "themes/theme10017/ui_theme.h"

namespace Slot2 {
struct TCbResult;
}

namespace Theme10017 {

// Shows the reels of the table's game on the whole screen, until CloseWheel. Returns false if the player has closed a
// replay.
Task<bool> ShowWheel(msg::Sub<Slot2::TCbResult> result, msg::Any play, bool isReplay);
void CloseWheel();

// Registers the pictures of the wheel's symbols: players, food, stars and multipliers.
void AddPartyLooks();
std::vector<Symbol> PartySymbols();
// Creates a symbol: a multiplier or, from Party::kFirstSeat on, the player in this seat.
Symbol PartySymbolOf(int id);

}  // namespace Theme10017
