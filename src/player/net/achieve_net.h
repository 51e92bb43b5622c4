#pragma once

#include "player/net/abstract_net.h"

// Requests the points of achievements. Nothing shows them yet.
class AchieveNet : public AbstractNet {
 public:
  void ReqGetAchievePoint();

 private:
  void OnInit() override {}
  void RegisterNetProcess() override;
};
