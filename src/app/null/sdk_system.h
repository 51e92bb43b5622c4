#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/sdk_system.h"
#include "engine/time.h"
#include "framework/architecture.h"

class NullSDKSystem : public AbstractSystem, public ISDKSystem {
  void OnInit() override {}
  std::string GetPlatVersion() const override { return "0"; }
  std::int64_t GetServerTime() const override { return Time::WallMillis() / 1000; }
  bool IsNewUser() const override { return false; }
};
