#pragma once
// How far spins bring missions, whoever gives them.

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
constexpr int kToken = 20'001;  // that the challenge uses up
enum Status { kRunning, kDone, kCollected };
inline bool IsCoins(int event) { return event == kBetCoins || event == kWinCoins; }

// Whatever has won: lines, jackpots, and what only that machine has.
std::map<int, std::int64_t> Of(const SlotMachine& machine, const Slot2::Rsp_Spin& spin);

// Also notes it for the game.
void Add(PlatEvent::MissionInfo& mission, int kind, std::int64_t count, PlatEvent::Update_UserMissionInfo& news);

}  // namespace MissionCounts
