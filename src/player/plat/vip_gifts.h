#pragma once
// What each VIP tier gives: one gift a week to who stands on it, and one when it is reached.

namespace VipGifts {

enum class State { Locked, Waits, Collected };
State Weekly(int tier);
State Welcome(int tier);
void UpdateRedPoints();  // of each tier, and of all together

}  // namespace VipGifts
