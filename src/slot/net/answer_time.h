#pragma once

namespace Slot2 {
struct Rsp_Spin;
}

// By its time the game tells one answer from another. Not each server says it: then the game does, and remembers it, so
// that the same answer has the same time when he comes back to it.
void GiveTime(Slot2::Rsp_Spin& answer, bool isReEnter);
