#pragma once

#include "api/activities.h"
#include "api/game_app.h"

class CLevelModel : public AbstractModel, public ICLevelModel {
 public:
  static CLevelModel& Instance() { return dynamic_cast<CLevelModel&>(*GameApp::Interface().GetModel<ICLevelModel>()); }
  msg::Sub<PlatEvent::Rsp_NotifyPayResult> SaveResult() const { return saveResult_; }
  void SaveResult(const msg::Sub<PlatEvent::Rsp_NotifyPayResult>& result) override { saveResult_ = result; }
  bool EndRepeatWinDelay() override { return std::exchange(RepeatWinDelayShow, false); }

  bool RepeatWinDelayShow = false;  // true: the repeat-win panel waits until a guide has ended

 private:
  void OnInit() override {}
  msg::Sub<PlatEvent::Rsp_NotifyPayResult> saveResult_;
};
