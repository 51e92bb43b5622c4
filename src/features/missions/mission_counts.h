#pragma once

#include "api/mission.h"

// Stars toward the pass's next level. After the last level, `isForChest` is true, and the stars count toward the next
// chest.
struct PassStars {
  explicit PassStars(const PlatEvent::UserPassInfo& progress);
  bool isForChest = false;
  int has = 0, needed = 0;
  bool IsChestReady() const { return isForChest && has >= needed; }
};

// Number of unclaimed rewards on one page of the missions, and on all pages.
int WaitingOn(PointMissionID page);
int WaitingMissions();
