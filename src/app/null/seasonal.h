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
  bool CheckIsShow() override { return false; }
  void SetShowHalloween(bool) override {}
  msg::Sub<PlatEvent::PassInfo> GetPassInfoCfg() override { return {}; }
  msg::Sub<PlatEvent::UserPassInfo> GetUserPassInfo() override { return {}; }
};

class NullRazovoModel : public AbstractModel, public IRazovoModel {
  void OnInit() override {}
};

class NullBuildDreamModel : public AbstractModel, public IBuildDreamModel {
  void OnInit() override {}
  msg::Sub<PlatEvent::UserDreamTownData>& UserDreamData() override { return userDreamData_; }
  void GuideBit(std::int64_t) override {}
  msg::Sub<PlatEvent::UserDreamTownData> userDreamData_;
};

class NullHalloweenModel : public AbstractModel, public IHalloweenModel {
  void OnInit() override {}
};
