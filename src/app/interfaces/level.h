#pragma once
// Levels and what they unlock.

#include "protocol/message.h"

struct ILevelSystem {
  int CurLv = -1;  // a level-up that is still to be shown; -1: none

  // --- The levels that were reached, until each has been shown ---
  virtual msg::Sub<PlatEvent::Pro_PointLevelUpInfo> SetLvlUp() const = 0;  // the next one, or none
  virtual int PushLvlUp() = 0;  // it has been shown: what pops up then, and how many are left
  virtual int LvlQueueCount() const = 0;

 protected:
  ~ILevelSystem() = default;
};
