#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/scene.h"
#include "framework/architecture.h"

class NullSceneSystem : public AbstractSystem, public ISceneSystem {
  void OnInit() override {}
  bool IsInGame() const override { return false; }
};

class NullScreenSystem : public AbstractSystem, public IScreenSystem {
  void OnInit() override {}
};
