#include "features/missions/mission_counts.h"

#include "api/service_locator.h"
#include "features/missions/mission_model.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "rules/bits.h"

using namespace PlatEvent;
using msg::Sub;

namespace {

constexpr PointMissionID kPages[] = {PointMissionID::Daily, PointMissionID::Weekly, PointMissionID::None};
constexpr int kMissionPass = 1;

bool IsDone(const Sub<MissionInfo>& mission) { return mission && mission->status == MissionStatus::kDone; }

int OfTheDay(const DailyMission& daily) {
  int waiting = int(std::ranges::count_if(daily.missionList, IsDone));
  waiting += daily.legendMData && IsDone(daily.legendMData->legendMission);
  for (std::size_t chest = 0; chest < daily.wmTarget.size(); ++chest)
    waiting += daily.wmProgress >= daily.wmTarget[chest] && !HasBit(daily.dSt, int(chest));
  return waiting;
}

int OfTheWeek(const WeekMission& weekly) {
  return int(std::ranges::count_if(weekly.missionList, IsDone)) +
         (weekly.wSt < 1 && MissionModel::CalcProgress(weekly) >= 1);
}

int OfThePass() {
  const auto progress = Model<IMissionModel>()->UserPassInfo();
  return System<IMissionSystem>()->GetUnclaimedPass(kMissionPass, 1) +
         (progress && PassStars(*progress).IsChestReady());
}

}  // namespace

PassStars::PassStars(const UserPassInfo& progress) {
  constexpr int kMoreForEachChest = 500;
  const Ref<IMissionSystem> missions = System<IMissionSystem>();
  const int top = missions->GetPassCount(kMissionPass);
  isForChest = top > 0 && progress.lv >= top;
  has = missions->PassNowLevelExp(progress);
  needed = isForChest ? (progress.chestSt + 1) * kMoreForEachChest : missions->PassNowLevelNeedExp(progress);
}

int WaitingOn(PointMissionID page) {
  const Ref<IMissionModel> missions = Model<IMissionModel>();
  if (page == PointMissionID::None) return OfThePass();
  if (page == PointMissionID::Daily) return missions->DailyMission() ? OfTheDay(*missions->DailyMission()) : 0;
  return missions->WeekMission() ? OfTheWeek(*missions->WeekMission()) : 0;
}

int WaitingMissions() {
  int waiting = 0;
  for (const PointMissionID page : kPages) waiting += WaitingOn(page);
  return waiting;
}
