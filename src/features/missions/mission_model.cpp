#include "features/missions/mission_model.h"

#include "api/game_app.h"
#include "api/json.h"
#include "features/missions/mission_events.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "ui/release_manager.h"

using namespace PlatEvent;
using msg::Sub;

MissionModel& MissionModel::Instance() {
  return dynamic_cast<MissionModel&>(*GameApp::Interface().GetModel<IMissionModel>());
}

void MissionModel::OnInit() {
  ReleaseManager::Instance().LoadJson("MissionConfig", {}, [this](const AssetRef<TextAsset>& text) {
    config_ = GetUtility<IJson>()->Decode<MissionTypeOut>(text->text);
  });
  Reset();
}

void MissionModel::Reset() {
  IsPlayAnim = MissionUIInNetDirty = false;
  daily_ = nullptr;
  weekly_ = nullptr;
  pass_ = nullptr;
  updates_.clear();
}

void MissionModel::DailyMission(const Sub<PlatEvent::DailyMission>& missions) {
  daily_ = missions;
  for (const MissionKind kind : {MissionKind::Daily, MissionKind::Legend}) ForgetProgress(kind);
}
void MissionModel::WeekMission(const Sub<PlatEvent::WeekMission>& missions) {
  weekly_ = missions;
  ForgetProgress(MissionKind::Weekly);
}

float MissionModel::CalcProgress(const PlatEvent::WeekMission& missions) {
  std::int64_t done = 0, all = 0;
  for (const auto& mission : missions.missionList)
    done += std::int64_t(*mission->depth) - 1 + (mission->status == MissionStatus::kCollected);
  for (const int steps : missions.maxDepths) all += steps;
  return all == 0 ? 0 : float(done) / float(all);
}

bool MissionModel::IsFinishDailyMission() {
  if (!daily_) return false;
  const auto isCollected = [](const Sub<MissionInfo>& mission) {
    return mission && mission->status == MissionStatus::kCollected;
  };
  const auto& legend = daily_->legendMData;
  return !daily_->missionList.empty() && std::ranges::all_of(daily_->missionList, isCollected) &&
         (!legend || isCollected(legend->legendMission));
}

// Announces a new level each time the player reaches or passes a multiple of `notifyPlusLv_`, such as level 5 or 10.
void MissionModel::UserPassInfo(const Sub<PlatEvent::UserPassInfo>& info) {
  const Sub<PlatEvent::UserPassInfo> before = std::exchange(pass_, info);
  if (before && info && notifyPlusLv_ > 0 && info->lv / notifyPlusLv_ > before->lv / notifyPlusLv_)
    SendEvent<ShowUIPassLevelUpEvent>();
}

void MissionModel::SaveMissionInfo(const Sub<Update_UserMissionInfo>& update) {
  for (const auto& speed : update->speed) {
    const auto known = std::ranges::find_if(updates_, [&speed](const auto& each) {
      return each->type == speed->type && each->eventID == speed->eventID && each->missionID == speed->missionID;
    });
    if (known == updates_.end())
      updates_.push_back(speed);
    else
      *known = speed;
  }
  SendEvent<UpdateMissionEvent>();
}

void MissionModel::ForgetProgress(MissionKind kind) {
  std::erase_if(updates_, [kind](const auto& each) { return each->type == int(kind); });
}
