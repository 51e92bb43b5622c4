#pragma once
// What the reels promise. Two sirens make all reels after them late; locks on the second and third reel the next one.

#include "slot/machine/anticipation.h"

namespace Theme10003 {

// `light`: for sirens how many reels are late by then, from 0 on. `sound`: what has landed and may still complete
// something, by its reel.
constexpr int kLock = 3, kLocksLand = 10;
ReelMarks MarksOf(const std::vector<std::vector<int>>& reels, float seconds);

}  // namespace Theme10003
