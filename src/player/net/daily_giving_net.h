#pragma once

#include "player/net/abstract_net.h"

// Messages for new players. The game reads two kinds of them, but has no use for their contents.
class DailyGivingNet : public AbstractNet {
 public:
  void ReqNewUserNotifyMsg(int coin, int fare);

 private:
  void OnInit() override {}
  void RegisterNetProcess() override;
};
