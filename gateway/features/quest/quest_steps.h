#pragma once
// The islands of the journey, with their cities and missions.

#include "gateway/features/goods_lists.h"
#include "gateway/features/mission_counts.h"
#include "gateway/play/slot_machine.h"
#include "protocol/ThemeCommon/spins.msg.h"

namespace QuestSteps {

constexpr std::int32_t kIslands = 4, kCities = 6, kWheelSpins = 6;
constexpr std::int32_t kRookieIsland = 0, kRookieCities = 3;
enum Status : std::int32_t { kLocked, kOpen, kFinished };   // status of an island or a city
enum Mission : std::int32_t { kRunning, kDone, kCounted };  // status of a mission; kCounted: its stars have been added
enum Event { kSpin = 1, kBigWin = 2, kBetCoins = 4, kWinCoins = 5 };  // kinds of events that missions count

constexpr std::int32_t CitiesOf(std::int32_t island) { return island == kRookieIsland ? kRookieCities : kCities; }
constexpr std::int32_t FirstCity(std::int32_t island) {
  return island == kRookieIsland ? 1 : (island - 1) * kCities + 1;
}
constexpr std::int32_t kLastCity = FirstCity(kIslands) + kCities - 1;

// The missions of a city. The game saves progress by mission ID, so the IDs change when the journey starts again.
std::vector<PlatEvent::MissionInfo> MissionsOf(std::int32_t round, std::int32_t island, std::int32_t city,
                                               std::int64_t bet);

}  // namespace QuestSteps
