#pragma once
// The gifts for VIP tiers: each week, and for reaching a tier. Also calculates what missing VIP points cost.

namespace VipGifts {

enum class State { Locked, Waits, Collected };
State Weekly(int tier);
State Welcome(int tier);
int Waiting(int tier);  // number of unclaimed gifts of this tier
int Waiting();          // number of unclaimed gifts of all tiers

// Returns how many dollars the player must spend to get the missing points. Rounds up, so that the points are really
// reached.
constexpr int DollarsFor(int points) {
  constexpr int kPointsPerDollar = 100;
  return (points + kPointsPerDollar - 1) / kPointsPerDollar;
}

}  // namespace VipGifts
