#pragma once

#include "player/net/abstract_net.h"

// The points of achievements. The server may tell them; nothing shows them yet.
class AchieveNet : public AbstractNet {
 public:
  void ReqGetAchievePoint();

 private:
  void OnInit() override {}
  void RegisterNetProcess() override;
};
