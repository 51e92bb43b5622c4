#pragma once
// Daily sign-in, and the calendar that all events follow.

#include <chrono>
#include <cstdint>

struct ISignedSystem {
  static constexpr int kNewDays = 7;  // so long an account is new

  virtual bool CheckSigned() = 0;                   // asks for today's reward when it is due; whether it did
  virtual void OpenSignedPanel(bool check) = 0;     // `check`: signs in first when that is due
  virtual void CheckLoginTimeAndRefershData() = 0;  // what is kept for a day only
  virtual int CreateDays() const = 0;               // the account's age
  bool JudgeNew() const { return CreateDays() < kNewDays; }
  virtual bool IsFirstLoginToday(bool needSave) = 0;  // until that is saved
  virtual void SaveFirstLogin() = 0;

  // --- Date and time where the platform is: its days begin and end the events ---
  static std::chrono::local_seconds GetCurServerTime();
  static std::chrono::local_seconds GetUnixDateTimeSeconds10(std::int64_t unixSeconds);
  static std::chrono::local_seconds GetUnixDateTimeSeconds13(std::int64_t unixMillis) {
    return GetUnixDateTimeSeconds10(unixMillis / 1000);
  }
  static std::chrono::seconds LeftOfDay();
  static int DiffDays(std::chrono::local_seconds startTime, std::chrono::local_seconds endTime);

 protected:
  ~ISignedSystem() = default;
};
