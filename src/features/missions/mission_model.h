#pragma once

#include "api/config_texts/missions.h"
#include "api/mission.h"
#include "api/mission_progress.h"
#include "protocol/Mission.msg.h"

class MissionModel : public AbstractModel, public IMissionModel {
 public:
  void Reset() override;
  msg::Sub<PlatEvent::DailyMission> DailyMission() const override { return daily_; }
  void DailyMission(const msg::Sub<PlatEvent::DailyMission>& missions) override;
  msg::Sub<PlatEvent::WeekMission> WeekMission() const override { return weekly_; }
  void WeekMission(const msg::Sub<PlatEvent::WeekMission>& missions) override;
  const List<PlatEvent::MissionSpeed>& UpdateMissionInfo() const override { return updates_; }
  const MissionTypeOut* misstionType() const override { return config_ ? &*config_ : nullptr; }
  bool IsFinishDailyMission() override;

  int& NotifyPlusLv() override { return notifyPlusLv_; }
  msg::Sub<PlatEvent::UserPassInfo> UserPassInfo() const override { return pass_; }
  void UserPassInfo(const msg::Sub<PlatEvent::UserPassInfo>& info) override;
  msg::Sub<PlatEvent::Rsp_MissionGear>& MissionGear() override { return gear_; }
  void SaveMissionInfo(const msg::Sub<PlatEvent::Update_UserMissionInfo>& update) override;
  void ForgetProgress(MissionKind kind) override;

  // share of the week's mission steps that are done, from 0 to 1
  static float CalcProgress(const PlatEvent::WeekMission& missions);

 private:
  void OnInit() override;

  msg::Sub<PlatEvent::DailyMission> daily_;
  msg::Sub<PlatEvent::WeekMission> weekly_;
  msg::Sub<PlatEvent::UserPassInfo> pass_;
  msg::Sub<PlatEvent::Rsp_MissionGear> gear_;
  List<PlatEvent::MissionSpeed> updates_;
  std::optional<MissionTypeOut> config_;
  int notifyPlusLv_ = 5;
};
