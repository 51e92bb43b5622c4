#pragma once
// Anticipation. Two sirens, which are the scatters, make all later reels turn longer. Locks on the second and third
// reels make the fourth one turn longer.

#include "slot/machine/anticipation.h"

namespace Theme10003 {

// What the numbers in the plan of MarksOf mean, for each reel. Sirens are the scatters, and locks win another feature.
// `light`: kLockLight if the reel turns longer for locks; 0, 1 or 2 if it turns longer for sirens.
// `sound`: the reel's index if a siren lands there; the reel's index plus kLockSounds if a lock lands there.
constexpr int kLockLight = 3, kLockSounds = 10;
AnticipationPlan MarksOf(const std::vector<std::vector<int>>& reels, float seconds);

}  // namespace Theme10003
