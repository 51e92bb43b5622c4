#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/effect3d.h"
#include "framework/architecture.h"

class NullEffect3DSystem : public AbstractSystem, public IEffect3DSystem {
  void UnLoadEffect() override {}
  void OnInit() override {}
  void SetVisible(bool) override {}
};
