#pragma once

#include "player/net/abstract_net.h"

// Requests the player's points for achievements. The game doesn't show them yet.
class AchieveNet : public AbstractNet {
 public:
  void ReqGetAchievePoint();

 private:
  void OnInit() override {}
  void RegisterNetProcess() override;
};
