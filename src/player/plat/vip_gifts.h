#pragma once
// What each VIP tier gives: one gift a week to who stands on it, and one when it is reached. And what it costs.

namespace VipGifts {

enum class State { Locked, Waits, Collected };
State Weekly(int tier);
State Welcome(int tier);
int Waiting(int tier);  // gifts of that tier
int Waiting();          // of all of them

// Each dollar brings 100 points. So many are enough for those that he lacks.
constexpr int DollarsFor(int points) { return points / 100; }

}  // namespace VipGifts
