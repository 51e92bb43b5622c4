#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/memory.h"
#include "framework/architecture.h"

class NullMemoryMonitorSystem : public AbstractSystem, public IMemoryMonitorSystem {
  void OnInit() override {}
};
