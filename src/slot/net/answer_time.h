#pragma once

#include <cstdint>

namespace Slot2 {
struct Rsp_Spin;
}

// Sets a reply's time, by which the game tells replies apart, if the server hasn't set it. The game saves this time, so
// that the same reply has it again after re-entry.
void GiveTime(Slot2::Rsp_Spin& answer, bool isReEnter);

// If no feature follows the base game, the server considers the turn over. While the machine still has something to
// show, it keeps the turn open, so that the player can come back to it.
void KeepTurnOpen(bool isOpen);
bool IsTurnOpen(std::int64_t answer);  // `answer`: time of the turn's reply
