#pragma once

#include <deque>

#include "api/level.h"
#include "framework/ui_panel.h"

namespace PlatEvent {
struct Rsp_NewNotifyRushInit;
struct Rsp_NewNotifyRushReward;
struct Rsp_NotifyRushReward;
}  // namespace PlatEvent

// Keeps new levels until the level bar has shown them. Also runs the level rushes: rewards for reaching levels in time.
class LevelSystem : public AbstractSystem, public ILevelSystem {
 public:
  static constexpr auto kUnseenTitle = "LEVEL RUSH";

  msg::Sub<PlatEvent::Pro_PointLevelUpInfo> SetLvlUp() const override;
  int PushLvlUp() override;
  int LvlQueueCount() const override { return int(lvlQueue_.size()); }

  // --- Level rushes: level_rushes.cpp ---
  msg::Sub<PlatEvent::Rsp_NewNotifyRushReward> newNotifyRushReward;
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
  // Opens a panel when the pop-up queue allows it. Returns false if the player has logged out before that.
  Task<bool> ShowInTurn(int panel, IUIData data, msg::Sub<PlatEvent::RewardInfo> reward = nullptr);
  Task<> ShowSprintLevelReward(msg::Sub<PlatEvent::Rsp_NotifyRushReward> msg);
  Task<> ShowNewSprintLevelReward(msg::Sub<PlatEvent::Rsp_NewNotifyRushReward> msg);

  std::deque<msg::Sub<PlatEvent::Pro_PointLevelUpInfo>> lvlQueue_;
  int rushRewards_ = 0;  // number of rewards that are being shown, or are still to be shown
};

LevelSystem& PlayerLevels();
void AddLevelParts();  // registers UILevelTip and UIDoubleShow
