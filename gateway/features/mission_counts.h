#pragma once
// Counts how a spin changes the progress of missions. All features with missions use this.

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
constexpr int kToken = 20'001;  // ID of the challenge's tokens; some missions ask the player to use them
enum Status { kRunning, kDone, kCollected };
inline bool IsCoins(int event) { return event == kBetCoins || event == kWinCoins; }

// Returns how much a spin adds to each kind of mission (`Event`). Wins include jackpots and the machine's own features.
std::map<int, std::int64_t> Of(const SlotMachine& machine, const Slot2::Rsp_Spin& spin);

// Adds to a mission's progress. `news`: the message in which the game gets the new progress.
void Add(PlatEvent::MissionInfo& mission, int kind, std::int64_t count, PlatEvent::Update_UserMissionInfo& news);

}  // namespace MissionCounts
