#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/level.h"
#include "framework/architecture.h"

class NullLevelSystem : public AbstractSystem, public ILevelSystem {
  void OnInit() override {}
};
