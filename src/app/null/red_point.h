#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/red_point.h"
#include "framework/architecture.h"

class NullRedPointSystem : public AbstractSystem, public IRedPointSystem {
  void OnInit() override {}
};

class NullRedPointModel : public AbstractModel, public IRedPointModel {
  void OnInit() override {}
};
