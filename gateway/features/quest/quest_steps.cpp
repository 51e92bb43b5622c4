#include "gateway/features/quest/quest_steps.h"

#include "gateway/features/goods_lists.h"
#include "protocol/PlatData/missions.msg.h"

using namespace PlatEvent;

std::vector<MissionInfo> QuestSteps::MissionsOf(std::int32_t round, std::int32_t island, std::int32_t city,
                                                std::int64_t bet) {
  struct Task {
    Event event;
    std::int64_t target;
  };
  const std::int64_t spins = 10 + 5 * island;
  const Task tasks[] = {{kSpin, spins}, {city % 2 == 0 ? kWinCoins : kBetCoins, spins * bet}, {kBigWin, 1}};
  const int count = island == kRookieIsland || city % 3 == 0 ? 3 : 2;
  std::vector<MissionInfo> missions;
  for (int i = 0; i < count; ++i) {
    MissionInfo mission{.eventID = tasks[i].event,
                        .missionID = (round * 10 + island) * 1000 + city * 10 + i,
                        .depth = 1,
                        .point = i + 1,
                        .order = i,
                        .status = kRunning};
    mission.target.push_back(std::to_string(tasks[i].target));
    mission.progress.push_back("0");
    missions.push_back(std::move(mission));
  }
  return missions;
}
