#pragma once
// What each VIP tier gives: one gift a week to who stands on it, and one when it is reached.

namespace VipGifts {

enum class State { Locked, Waits, Collected };
State Weekly(int tier);
State Welcome(int tier);
int Waiting(int tier);  // gifts of that tier
int Waiting();          // of all of them

}  // namespace VipGifts
