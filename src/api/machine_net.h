#pragma once
// The channel of the machine that is open.

#include "engine/object.h"

struct ISlotGameNet {
  static inline Ref<ISlotGameNet> instance;  // none outside a machine
  virtual void ReqRefreshCBData() = 0;       // the state of the table-wide game

 protected:
  ~ISlotGameNet() = default;
};
