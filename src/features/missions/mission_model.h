#pragma once

#include "api/config_texts/missions.h"
#include "api/mission.h"
#include "api/mission_progress.h"
#include "protocol/Mission.msg.h"

class MissionModel : public AbstractModel, public IMissionModel {
 public:
  static MissionModel& Instance();
  msg::Sub<PlatEvent::Rsp_MissionGear>
      MissionGear;  // the price steps of the offered pass; none until the server has sent them

  void Reset() override;
  msg::Sub<PlatEvent::DailyMission> DailyMission() const override { return daily_; }
  void DailyMission(const msg::Sub<PlatEvent::DailyMission>& missions) override;
  msg::Sub<PlatEvent::WeekMission> WeekMission() const override { return weekly_; }
  void WeekMission(const msg::Sub<PlatEvent::WeekMission>& missions) override;
  const List<PlatEvent::MissionSpeed>& UpdateMissionInfo() const override { return updates_; }
  const MissionTypeOut* misstionType() const override { return config_ ? &*config_ : nullptr; }
  bool IsFinishDailyMission() override;

  void NotifyPlusLv(int levels) override { notifyPlusLv_ = levels; }
  msg::Sub<PlatEvent::UserPassInfo> UserPassInfo() const override { return pass_; }
  void UserPassInfo(const msg::Sub<PlatEvent::UserPassInfo>& info) override;
  void SaveMissionInfo(const msg::Sub<PlatEvent::Update_UserMissionInfo>& update) override;
  void ForgetProgress(MissionKind kind) override;

  // share of the week's mission steps that are done, from 0 to 1
  static float CalcProgress(const PlatEvent::WeekMission& missions);

 private:
  void OnInit() override;

  msg::Sub<PlatEvent::DailyMission> daily_;
  msg::Sub<PlatEvent::WeekMission> weekly_;
  msg::Sub<PlatEvent::UserPassInfo> pass_;
  List<PlatEvent::MissionSpeed> updates_;
  std::optional<MissionTypeOut> config_;
  int notifyPlusLv_ = 5;
};
