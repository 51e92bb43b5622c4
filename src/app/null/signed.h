#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/plat.h"
#include "app/interfaces/sdk_system.h"
#include "app/interfaces/signed.h"
#include "framework/architecture.h"

class NullSignedSystem : public AbstractSystem, public ISignedSystem {
  void CheckSigned() override {}
  void OnInit() override {}
  void CheckLoginTimeAndRefershData() override {}
  std::chrono::local_seconds GetCurServerTime() const override {
    return GetUnixDateTimeSeconds10(GetSystem<ISDKSystem>()->GetServerTime());
  }
  std::chrono::local_seconds GetUnixDateTimeSeconds10(std::int64_t unixSeconds) const override {
    constexpr int kHour = 3'600'000;
    const std::chrono::hours east(GetSystem<IPlatSystem>()->TimeZone() / kHour);
    return std::chrono::local_seconds(std::chrono::seconds(unixSeconds) + east);
  }
  int CreateDays() const override { return 0; }
  bool IsFirstLoginToday(bool) override { return false; }
  void SaveFirstLogin() override {}
  void OpenSignedPanel(bool) override {}
};
