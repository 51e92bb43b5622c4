#pragma once
// The game that the whole table plays. Skates on the reels take a seat; when all seats are taken, the machine stands
// still, and everybody watches the same wheel.

#include "protocol/Social1.msg.h"
#include "themes/theme10017/ui_theme.h"

namespace Slot2 {
struct TCbResult;
}

namespace Theme10017 {

// The wheel over the whole screen. False when he left it, which only one that he sees again allows. It stays until it
// is closed.
Task<bool> ShowWheel(msg::Sub<Slot2::TCbResult> result, msg::Any play, bool isReplay);
void CloseWheel();

// Its symbols: the heads of seats, figures, stars, and the multipliers of all seats.
void AddPartyLooks();
std::vector<Symbol> PartySymbols();
Symbol PartySymbolOf(int id);  // a seat's or a multiplier's

}  // namespace Theme10017
