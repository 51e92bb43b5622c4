#pragma once
// Daily sign-in, and the calendar that all events follow.

#include <chrono>
#include <cstdint>

struct ISignedSystem {
  static constexpr int kNewDays = 7;  // days for which an account is new

  virtual bool CheckSigned() = 0;                   // requests today's reward if it is due; false: it wasn't
  virtual void OpenSignedPanel(bool check) = 0;     // `check`: first requests today's reward if it is due
  virtual void CheckLoginTimeAndRefershData() = 0;  // resets data that is saved for one day only
  virtual int CreateDays() const = 0;               // age of the account
  bool JudgeNew() const { return CreateDays() < kNewDays; }
  virtual bool IsFirstLoginToday(bool needSave) = 0;  // true until SaveFirstLogin
  virtual void SaveFirstLogin() = 0;

  // --- Date and time in the server's time zone, which decides when events begin and end ---
  static std::chrono::local_seconds GetCurServerTime();
  static std::chrono::local_seconds GetUnixDateTimeSeconds10(std::int64_t unixSeconds);
  static std::chrono::local_seconds GetUnixDateTimeSeconds13(std::int64_t unixMillis) {
    return GetUnixDateTimeSeconds10(unixMillis / 1000);
  }
  static std::chrono::seconds TimeLeftToday();
  static int DiffDays(std::chrono::local_seconds startTime, std::chrono::local_seconds endTime);

 protected:
  ~ISignedSystem() = default;
};
