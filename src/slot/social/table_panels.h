#pragma once
// Panels at the end of a table-wide game: the ranking, and the player's win.

#include "engine/task.h"
#include "protocol/message.h"

namespace Slot2 {
struct TCbResult;
}

// Shows the ranking. The layout of `panel` needs the part "table_ranks". For ShowTableWin and ShowMissedWin, it needs
// "table_win".
Task<> ShowTableRanks(std::string panel, msg::Sub<Slot2::TCbResult> result);
// Asks whether to leave a replay.
void AskToLeaveReplay(std::function<void()> leave);
// Shows the player's win, and ends when it is paid.
Task<> ShowTableWin(std::string panel, msg::Sub<Slot2::TCbResult> result);
// Like ShowTableWin, for a game that the player has missed. True: the player wants to watch the game first, and isn't
// paid yet.
Task<bool> ShowMissedWin(std::string panel, msg::Sub<Slot2::TCbResult> result);
