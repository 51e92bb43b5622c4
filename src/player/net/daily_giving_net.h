#pragma once

#include "player/net/abstract_net.h"

// Receives two notices by the SDK's commands, which have no effect.
class DailyGivingNet : public AbstractNet {
 public:
  void ReqNewUserNotifyMsg(int coin, int fare);

 private:
  void OnInit() override {}
  void RegisterNetProcess() override;
};
