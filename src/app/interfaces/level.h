#pragma once
// Levels and what they unlock.

struct ILevelSystem {
  int CurLv = -1;  // a level-up that is still to be shown; -1: none
 protected:
  ~ILevelSystem() = default;
};
