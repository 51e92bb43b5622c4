#pragma once

#include "player/net/abstract_net.h"

// Receives two of the SDK's notices. They have no effect.
class DailyGivingNet : public AbstractNet {
 public:
  void ReqNewUserNotifyMsg(int coin, int fare);

 private:
  void OnInit() override {}
  void RegisterNetProcess() override;
};
