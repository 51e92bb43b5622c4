#pragma once
// Anticipation. Two sirens make all later reels turn longer; locks on the second and third reels, the fourth.

#include "slot/machine/anticipation.h"

namespace Theme10003 {

// `light` of a reel: 0 to 2 after two sirens (2: the last reel), kLockLight after locks. `sound`: the number of a reel
// with a siren that can still win, plus kLockSounds for a lock.
constexpr int kLockLight = 3, kLockSounds = 10;
AnticipationPlan MarksOf(const std::vector<std::vector<int>>& reels, float seconds);

}  // namespace Theme10003
