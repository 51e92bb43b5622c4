#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/plat.h"
#include "framework/architecture.h"

class NullPlatSystem : public AbstractSystem, public IPlatSystem {
  void OnInit() override {}
};

class NullPlatModel : public AbstractModel, public IPlatModel {
  void OnInit() override {}
};

class NullPlatNet : public AbstractNetEx, public IPlatNet {
  void OnInit() override {}
};
