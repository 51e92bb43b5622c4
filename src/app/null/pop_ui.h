#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/pop_ui.h"
#include "framework/architecture.h"

class NullPopUISystem : public AbstractSystem, public IPopUISystem {
  void OnInit() override {}
  void PopSceneUI(PopScene) override {}
  void ShowFirstGift(int, int, PopScene, bool) override {}
};
