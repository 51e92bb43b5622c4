#pragma once
// The gifts of each VIP tier: a weekly gift for players in the tier, and one for reaching it. Also the price of VIP
// points.

namespace VipGifts {

enum class State { Locked, Waits, Collected };
State Weekly(int tier);
State Welcome(int tier);
int Waiting(int tier);  // unclaimed gifts of the tier
int Waiting();          // unclaimed gifts of all tiers

// The dollars that bring this number of missing points, rounded up: for $1 less, the player would miss the tier.
constexpr int DollarsFor(int points) {
  constexpr int kPointsPerDollar = 100;
  return (points + kPointsPerDollar - 1) / kPointsPerDollar;
}

}  // namespace VipGifts
