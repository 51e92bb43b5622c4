#pragma once
// Panels at the end of a table-wide game: the ranking, and the player's win.

#include "engine/task.h"
#include "protocol/message.h"

namespace Slot2 {
struct TCbResult;
}

// Shows the ranking. `panel`: name of the layout.
Task<> ShowTableRanks(std::string panel, msg::Sub<Slot2::TCbResult> result);
// Asks the player whether to leave a replay. Calls `leave` if the player agrees.
void AskToLeaveReplay(std::function<void()> leave);
// Shows the player's win, and ends when it is paid.
Task<> ShowTableWin(std::string panel, msg::Sub<Slot2::TCbResult> result);
// For a game that the player has missed. Returns true if the player wants to watch the game before the payment.
Task<bool> ShowMissedWin(std::string panel, msg::Sub<Slot2::TCbResult> result);
