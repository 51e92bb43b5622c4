#pragma once

#include "api/bases.h"

// The season's best players, and those around the player himself: a long way through the clouds, on "Town_7".
class DearmRank : public AbstractMonoController {
 public:
  void UpDataUI(bool show);  // false: it is still locked
  void UnLockRank();
  void UpdateRankInfo();  // the list has changed
};
