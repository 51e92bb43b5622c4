#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/test.h"
#include "framework/architecture.h"

class NullTestSystem : public AbstractSystem, public ITestSystem {
  void OnInit() override {}
};

class NullTestModel : public AbstractModel, public ITestModel {
  void OnInit() override {}
};
