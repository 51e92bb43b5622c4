#pragma once

#include "player/net/abstract_net.h"

// Receives two messages, which the game ignores. ReqNewUserNotifyMsg sends one with the first message's command.
class DailyGivingNet : public AbstractNet {
 public:
  void ReqNewUserNotifyMsg(int coin, int fare);

 private:
  void OnInit() override {}
  void RegisterNetProcess() override;
};
