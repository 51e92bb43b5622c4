#pragma once

#include "player/net/abstract_net.h"

// Two notices of the SDK's channel. They are read, and nothing follows from them.
class DailyGivingNet : public AbstractNet {
 public:
  void ReqNewUserNotifyMsg(int coin, int fare);

 private:
  void OnInit() override {}
  void RegisterNetProcess() override;
};
