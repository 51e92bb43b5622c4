#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/storage.h"
#include "framework/architecture.h"

class NullStorageSystem : public AbstractSystem, public IStorageSystem {
  void OnInit() override {}
};

class NullJson : public IUtility, public IJson {};

class NullStorage : public IUtility, public IStorage {};
