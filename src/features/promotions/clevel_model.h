#pragma once

#include "api/activities.h"

class CLevelModel : public AbstractModel, public ICLevelModel {
 public:
  msg::Sub<PlatEvent::Rsp_NotifyPayResult>& SaveResult() override { return saveResult_; }
  int& RepeatItemID() override { return repeatItemID_; }
  bool& RepeatWinDelayShow() override { return repeatWinDelayShow_; }

 private:
  void OnInit() override {}
  msg::Sub<PlatEvent::Rsp_NotifyPayResult> saveResult_;
  int repeatItemID_ = 0;
  bool repeatWinDelayShow_ = false;
};
