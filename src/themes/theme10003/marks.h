#pragma once
// Decides which reels turn longer after scatters (sirens) or locks.

#include "slot/machine/anticipation.h"

namespace Theme10003 {

// Special values in the plan that MarksOf returns:
//  - `light` is kLockLight if the reel turns longer for locks
//  - `sound` is the reel's index; kLockSounds is added if a lock lands
constexpr int kLockLight = 3, kLockSounds = 10;
AnticipationPlan MarksOf(const std::vector<std::vector<int>>& reels, float seconds);

}  // namespace Theme10003
