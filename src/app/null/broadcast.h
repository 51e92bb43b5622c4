#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/broadcast.h"
#include "framework/architecture.h"

class NullBroadCastSystem : public AbstractSystem, public IBroadCastSystem {
  void OnInit() override {}
};
