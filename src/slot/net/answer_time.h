#pragma once

#include <cstdint>

namespace Slot2 {
struct Rsp_Spin;
}

// By its time the game tells one answer from another. Not each server says it: then the game does, and remembers it, so
// that the same answer has the same time when he comes back to it.
void GiveTime(Slot2::Rsp_Spin& answer, bool isReEnter);

// The server takes a turn for over when nothing follows the base game. While that still has something to show, the
// machine keeps it open: who leaves comes back to it.
void KeepTurnOpen(bool isOpen);
bool IsTurnOpen(std::int64_t answer);  // by its time
