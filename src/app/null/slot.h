#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/slot.h"
#include "framework/architecture.h"

class NullSpinFinishSystem : public AbstractSystem, public ISpinFinishSystem {
  void OnInit() override {}
  void Reset() override {}
  void HandleSpinFinishPopUI() override {}
  void ShowAddBetCfg() override {}
};
