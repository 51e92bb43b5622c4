#pragma once
// The gifts of each VIP tier: a weekly gift for players in the tier, and one for reaching it. Also the price of VIP
// points.

namespace VipGifts {

enum class State { Locked, Waits, Collected };
State Weekly(int tier);
State Welcome(int tier);
int Waiting(int tier);  // unclaimed gifts of the tier
int Waiting();          // unclaimed gifts of all tiers

// Dollars for this number of missing points, rounded down. Each dollar brings 100 points.
constexpr int DollarsFor(int points) { return points / 100; }

}  // namespace VipGifts
