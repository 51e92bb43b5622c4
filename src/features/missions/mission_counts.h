#pragma once

#include "api/mission.h"

// His stars on the way to the pass's next level, or behind the last one to its next chest.
struct PassStars {
  explicit PassStars(const PlatEvent::UserPassInfo& his);
  bool isForChest = false;
  int has = 0, needed = 0;
  bool IsChestReady() const { return isForChest && has >= needed; }
};

// How many rewards wait on that page, and on all of them.
int WaitingOn(PointMissionID page);
int WaitingMissions();
