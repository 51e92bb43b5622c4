#pragma once
// The table-wide game. A skate, a symbol on the reels, wins its player a seat. When all seats are taken, the machine
// pauses, and everybody at the table watches the same wheel.

#include "protocol/Social1.msg.h"
#include "themes/theme10017/ui_theme.h"

namespace Slot2 {
struct TCbResult;
}

namespace Theme10017 {

// Shows the wheel on the whole screen, where it stays until CloseWheel. Returns false if the player has left it, which
// is possible only in a replay.
Task<bool> ShowWheel(msg::Sub<Slot2::TCbResult> result, msg::Any play, bool isReplay);
void CloseWheel();

// Registers the pictures of the wheel's symbols: players, food, stars and multipliers.
void AddPartyLooks();
std::vector<Symbol> PartySymbols();
// Creates a symbol of this game. `id`: from Party::kFirstSeat on, it shows the player who has this seat; a lower number
// is a multiplier.
Symbol PartySymbolOf(int id);

}  // namespace Theme10017
