#pragma once
// The islands of the journey: which machines their cities are, and what is to be done in each.

#include "gateway/features/goods_lists.h"
#include "gateway/features/mission_counts.h"
#include "gateway/play/slot_machine.h"
#include "protocol/ThemeCommon/spins.msg.h"

namespace QuestSteps {

constexpr std::int32_t kIslands = 4, kCities = 6, kWheelSpins = 6;
constexpr std::int32_t kRookieIsland = 0, kRookieCities = 3;
enum Status : std::int32_t { kLocked, kOpen, kFinished };             // of islands and cities
enum Mission : std::int32_t { kRunning, kDone, kCounted };            // of missions
enum Event { kSpin = 1, kBigWin = 2, kBetCoins = 4, kWinCoins = 5 };  // what they count

constexpr std::int32_t CitiesOf(std::int32_t island) { return island == kRookieIsland ? kRookieCities : kCities; }
constexpr std::int32_t FirstCity(std::int32_t island) {
  return island == kRookieIsland ? 1 : (island - 1) * kCities + 1;
}
constexpr std::int32_t kLastCity = FirstCity(kIslands) + kCities - 1;

// Each brings its stars: 1, 2 and 3. Later rounds have numbers of their own, for the game keeps the old ones' progress.
std::vector<PlatEvent::MissionInfo> MissionsOf(std::int32_t round, std::int32_t island, std::int32_t city,
                                               std::int64_t bet);

}  // namespace QuestSteps
