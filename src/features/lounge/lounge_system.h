#pragma once

#include "api/active.h"
#include "protocol/PlatData.msg.h"
#include "ui/popup/pop_scene_manager.h"

// The player's pass, as long as it lasts; else none.
msg::Sub<PlatEvent::ExpireProp> LoungePass();

class LoungeModel : public AbstractModel, public ILoungeModel {
 public:
  msg::Sub<PlatEvent::Rsp_CheckClientHall>& NewLoungePassInfo() override { return newLoungePassInfo_; }
  bool IsShowLounge() const override { return isShowLounge_; }
  void IsShowLounge(bool show) override;
  void Begin(bool show) { isShowLounge_ = show; }  // before anybody has looked

 private:
  void OnInit() override {}
  bool isShowLounge_ = false;
  msg::Sub<PlatEvent::Rsp_CheckClientHall> newLoungePassInfo_;
};

// Welcomes the player to the lounge, and says when his pass has run out.
class LoungeSystem : public AbstractSystem, public ILoungeSystem, public IPopJudge {
 public:
  void InitLoungePass(bool init) override;
  void CheckReset() override;

  std::span<const std::string_view> BindUI() const override;
  bool PopSceneCondition(PopScene popScene, std::string_view UIPanelName, int giftID) override;
  void RegisterToPopScene() override;

 private:
  void OnInit() override;
  bool isNew_ = false;  // the pass came while he was here, and he has not been welcomed
};
