#pragma once
// Daily sign-in, and the calendar that all events follow.

#include <chrono>
#include <cstdint>

#include "api/plat.h"
#include "api/sdk_system.h"
#include "framework/architecture.h"

struct ISignedSystem {
  virtual void CheckSigned() = 0;  // asks for today's reward when it is due
  virtual void CheckLoginTimeAndRefershData() = 0;

  // Date and time where the platform is: its days begin and end the events.
  virtual std::chrono::local_seconds GetCurServerTime() const = 0;
  virtual std::chrono::local_seconds GetUnixDateTimeSeconds10(std::int64_t unixSeconds) const = 0;

  virtual int CreateDays() const = 0;  // the account's age
  virtual bool IsFirstLoginToday(bool needSave) = 0;
  virtual void SaveFirstLogin() = 0;
  virtual void OpenSignedPanel(bool check) = 0;  // `check`: signs in first when that is due

 protected:
  ~ISignedSystem() = default;
};

// --- What stands in while the feature is not there: answers that let the others run ---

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
