#pragma once
// Decides which reels turn longer after scatters (sirens) or locks.

#include "slot/machine/anticipation.h"

namespace Theme10003 {

// Special values in the plan that MarksOf returns. A lock is a symbol that can win a bonus.
//  - `light`: kLockLight if the reel turns longer for locks
//  - `sound`: the reel's index for a scatter, and kLockSounds + the index for a lock
constexpr int kLockLight = 3, kLockSounds = 10;
AnticipationPlan MarksOf(const std::vector<std::vector<int>>& reels, float seconds);

}  // namespace Theme10003
