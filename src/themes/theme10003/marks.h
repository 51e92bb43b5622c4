#pragma once
// Anticipation. Two sirens make all later reels turn longer; locks on the second and third reels, the fourth.

#include "slot/machine/anticipation.h"

namespace Theme10003 {

// `light` of a reel: kLockLight after locks; 0, 1 or 2 (the last reel) after two sirens. `sound`: the number of the
// reel, if it has a siren that can still win; kLockSounds more for a lock.
constexpr int kLockLight = 3, kLockSounds = 10;
AnticipationPlan MarksOf(const std::vector<std::vector<int>>& reels, float seconds);

}  // namespace Theme10003
