#pragma once
// The daily sign-in, and the server's date and time.

#include <chrono>
#include <cstdint>

struct ISignedSystem {
  static constexpr int kNewDays = 7;  // an account is new for this number of days

  virtual bool CheckSigned() = 0;  // requests the reward for today; returns false if this was already collected
  // `check`: requests the reward for today first, if it wasn't collected yet
  virtual void OpenSignedPanel(bool check) = 0;
  virtual void CheckLoginTimeAndRefershData() = 0;  // on a new day, resets the data that is saved for one day only
  virtual int CreateDays() const = 0;               // age of the account in days
  bool JudgeNew() const { return CreateDays() < kNewDays; }
  virtual bool IsFirstLoginToday(bool needSave) = 0;  // true until SaveFirstLogin is called on that day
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
