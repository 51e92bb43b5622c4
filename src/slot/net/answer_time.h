#pragma once

#include <cstdint>

namespace Slot2 {
struct Rsp_Spin;
}

// Sets a reply's time, by which the game tells replies apart, if the server hasn't set it. The game saves this time, so
// that the same reply has it again after re-entry.
void GiveTime(Slot2::Rsp_Spin& answer, bool isReEnter);

// Saves whether the last turn is still open, so that re-entry leads back into it. Machines need this if they still have
// something to show after the base game, but no feature follows: the server considers such a turn over.
void KeepTurnOpen(bool isOpen);
bool IsTurnOpen(std::int64_t answer);  // `answer`: time of the turn's reply
