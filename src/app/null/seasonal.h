#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/seasonal.h"
#include "framework/architecture.h"

class NullRazovoSystem : public AbstractSystem, public IRazovoSystem {
  void OnInit() override {}
};

class NullBuildDreamSystem : public AbstractSystem, public IBuildDreamSystem {
  void OnInit() override {}
  void ReqGetDreamTownData() override {}
  void UpdateBuildDreamRedPoint() override {}
};

class NullHalloweenSystem : public AbstractSystem, public IHalloweenSystem {
  void OnInit() override {}
};

class NullRazovoModel : public AbstractModel, public IRazovoModel {
  void OnInit() override {}
};

class NullBuildDreamModel : public AbstractModel, public IBuildDreamModel {
  void OnInit() override {}
};

class NullHalloweenModel : public AbstractModel, public IHalloweenModel {
  void OnInit() override {}
};
