#pragma once
// Daily sign-in.

struct ISignedSystem {
  virtual void CheckLoginTimeAndRefershData() = 0;
  virtual int CreateDays() const = 0;  // the account's age
  virtual bool IsFirstLoginToday(bool needSave) = 0;
  virtual void SaveFirstLogin() = 0;

 protected:
  ~ISignedSystem() = default;
};
