#pragma once
// What the reels promise. Two sirens make all reels after them late; locks on the second and third reel the next one.

#include "slot/machine/anticipation.h"

namespace Theme10003 {

// `light` of a reel that sirens make late says how many were late before it; one that locks make late has kLockLight.
// `sound` is the reel's own number when a siren on it may still complete something, and kLockSounds more for a lock.
constexpr int kLockLight = 3, kLockSounds = 10;
ReelMarks MarksOf(const std::vector<std::vector<int>>& reels, float seconds);

}  // namespace Theme10003
