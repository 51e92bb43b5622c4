#pragma once
// What ends a game of the whole table: who has won how much, and the player's own win.

#include "engine/task.h"
#include "protocol/message.h"

namespace Slot2 {
struct TCbResult;
}

// Layouts with the parts "table_ranks" and "table_win".
Task<> ShowTableRanks(std::string panel, msg::Sub<Slot2::TCbResult> result);
// One that he only watches can be left.
void AskToLeaveReplay(std::function<void()> leave);
// Ends when he has been paid.
Task<> ShowTableWin(std::string panel, msg::Sub<Slot2::TCbResult> result);
// The same for one that he has missed. He may watch it before: then it is true, and nothing is paid yet.
Task<bool> ShowMissedWin(std::string panel, msg::Sub<Slot2::TCbResult> result);
