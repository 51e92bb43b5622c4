#pragma once

#include <deque>

#include "api/level.h"
#include "framework/ui_panel.h"

namespace PlatEvent {
struct Rsp_NewNotifyRushInit;
struct Rsp_NotifyRushReward;
}  // namespace PlatEvent

// The levels that were reached and are still to be shown, one by one, by the bar above the machine; and the
// rushes to reach some of them in time.
class LevelSystem : public AbstractSystem, public ILevelSystem {
 public:
  static constexpr auto kUntold = "LEVEL RUSH";

  msg::Sub<PlatEvent::Pro_PointLevelUpInfo> SetLvlUp() const override;
  int PushLvlUp() override;
  int LvlQueueCount() const override { return int(lvlQueue_.size()); }

  // --- level_rushes.cpp ---
  msg::Sub<PlatEvent::Rsp_NewNotifyRushReward> newNotifyRushReward;  // waits for the end of a spin
  void ShowSprintLevelMain();
  bool ShowNewSprintLevelMain(int from, bool animate) override;
  bool GetIsSprintLevelFirst(int first) const;

 private:
  void OnInit() override;
  void TakeQueue();
  void KeepQueue() const;
  void ListenToRushes();
  Task<> ShowSprintLevelInit();
  void ShowNewSprintLevelInit(const msg::Sub<PlatEvent::Rsp_NewNotifyRushInit>& msg);
  // False: he has logged out, and is told at his next login.
  Task<bool> ShowInTurn(int panel, IUIData data, msg::Sub<PlatEvent::RewardInfo> reward = nullptr);
  Task<> ShowSprintLevelReward(msg::Sub<PlatEvent::Rsp_NotifyRushReward> msg);
  Task<> ShowNewSprintLevelReward(msg::Sub<PlatEvent::Rsp_NewNotifyRushReward> msg);

  std::deque<msg::Sub<PlatEvent::Pro_PointLevelUpInfo>> lvlQueue_;
  int rushRewards_ = 0;  // that are being shown
};

LevelSystem& PlayerLevels();
void AddLevelParts();  // what stands beside the level's bars
