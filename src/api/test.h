#pragma once
// Developer tools.

#include "framework/architecture.h"

struct ITestSystem {
 protected:
  ~ITestSystem() = default;
};

struct ITestModel {
 protected:
  ~ITestModel() = default;
};

// --- What stands in while the feature is not there: answers that let the others run ---

class NullTestSystem : public AbstractSystem, public ITestSystem {
  void OnInit() override {}
};

class NullTestModel : public AbstractModel, public ITestModel {
  void OnInit() override {}
};
