#pragma once
// Counts what spins contribute to missions, for all features that have missions.

#include <algorithm>
#include <map>

#include "protocol/Mission.msg.h"

class SlotMachine;
namespace PlatEvent {
struct MissionInfo;
}
namespace Slot2 {
struct Rsp_Spin;
}

namespace MissionCounts {

enum Event {
  kSpin = 1,
  kBigWin = 2,
  kBetCoins = 4,
  kWinCoins = 5,
  kFreeGames = 8,
  kChallengeItems = 16,
  kBonusGames = 17
};
constexpr int kToken = 20'001;  // ID of the challenge's tokens, whose use counts for missions
enum Status { kRunning, kDone, kCollected };
inline bool IsCoins(int event) { return event == kBetCoins || event == kWinCoins; }

// What a spin counts for each Event. Its win includes jackpots and the machine's own features.
std::map<int, std::int64_t> Of(const SlotMachine& machine, const Slot2::Rsp_Spin& spin);

// Adds to a mission's progress. `news` gets the new progress, for the game.
void Add(PlatEvent::MissionInfo& mission, int kind, std::int64_t count, PlatEvent::Update_UserMissionInfo& news);

}  // namespace MissionCounts
