#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/stamp.h"
#include "framework/architecture.h"

class NullStampSystem : public AbstractSystem, public IStampSystem {
  void OnInit() override {}
  bool CheckIsNewStamp() const override { return false; }
};

class NullStampModel : public AbstractModel, public IStampModel {
  void OnInit() override {}
};
