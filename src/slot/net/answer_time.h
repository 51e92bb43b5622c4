#pragma once

#include <cstdint>

namespace Slot2 {
struct Rsp_Spin;
}

// Sets a reply's time if the server hasn't set it. The game tells replies apart by their times.
void GiveTime(Slot2::Rsp_Spin& answer, bool isReEnter);

// If `isOpen` is true, re-entry continues the turn, even if the server considers the turn over.
void KeepTurnOpen(bool isOpen);
bool IsTurnOpen(std::int64_t answer);  // `answer`: time of the turn's reply
