#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/util.h"
#include "framework/architecture.h"

class NullUtilSystem : public AbstractSystem, public IUtilSystem {
  void OnInit() override {}
  void ChangeToUnscaled(Node&) override {}
};
