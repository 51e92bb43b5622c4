#pragma once
// Daily sign-in, and the calendar that all events follow.

#include <chrono>
#include <cstdint>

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
