#pragma once

#include "api/user.h"
#include "framework/architecture.h"

struct UserLocalData {
  bool bAutoLogin = false;
  template <class T>
  using Members = MemberTable<&T::bAutoLogin>;
};

// The player's data that is saved on the device.
class UserLocalModel : public AbstractModel, public IUserLocalModel {
 public:
  UserLocalData localData;
  // Load and save `localData`. Errors are logged, and leave it unchanged.
  void DeserializeData();
  void SerializeData();

 private:
  void OnInit() override { DeserializeData(); }
};
