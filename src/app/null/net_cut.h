#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/net_cut.h"
#include "framework/architecture.h"

class NullNetCutSystem : public AbstractSystem, public INetCutSystem {
  void OnInit() override {}
};
