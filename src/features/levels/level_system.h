#pragma once

#include <deque>

#include "api/level.h"

// The levels that were reached and are still to be shown, one by one, by the bar above the machine.
class LevelSystem : public AbstractSystem, public ILevelSystem {
 public:
  msg::Sub<PlatEvent::Pro_PointLevelUpInfo> SetLvlUp() const override;
  int PushLvlUp() override;
  int LvlQueueCount() const override { return int(lvlQueue_.size()); }

 private:
  void OnInit() override;
  std::deque<msg::Sub<PlatEvent::Pro_PointLevelUpInfo>> lvlQueue_;
};

void AddLevelParts();  // what stands beside the level's bars
