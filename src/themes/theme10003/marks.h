#pragma once
// Anticipation. Two sirens, which are the scatters, make all later reels turn longer. Locks on the second and third
// reels make the fourth one turn longer.

#include "slot/machine/anticipation.h"

namespace Theme10003 {

// In the returned plan, `light` of a reel is kLockLight if locks make it turn longer, and 0, 1 or 2 if sirens do.
// `sound` of a reel is its number if a siren lands there that can still win, and kLockSounds more for a lock.
constexpr int kLockLight = 3, kLockSounds = 10;
AnticipationPlan MarksOf(const std::vector<std::vector<int>>& reels, float seconds);

}  // namespace Theme10003
