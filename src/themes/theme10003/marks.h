#pragma once
// Decides which reels turn longer after scatters (sirens) or locks.

#include "slot/machine/anticipation.h"

namespace Theme10003 {

// Values in the plan that MarksOf returns. Locks are symbols that can win a bonus.
//  - kLockLight: the `light` of a reel that turns longer for locks
//  - kLockSounds + the reel's index: the `sound` of a lock
constexpr int kLockLight = 3, kLockSounds = 10;
AnticipationPlan MarksOf(const std::vector<std::vector<int>>& reels, float seconds);

}  // namespace Theme10003
