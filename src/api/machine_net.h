#pragma once
// Requests that other parts of the game send for the current machine.

#include "engine/object.h"

struct ISlotGameNet {
  static inline Ref<ISlotGameNet> instance;  // none while the player is at no machine
  virtual void ReqRefreshCBData() = 0;       // requests the state of the table-wide game

 protected:
  ~ISlotGameNet() = default;
};
