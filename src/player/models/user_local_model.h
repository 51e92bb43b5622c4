#pragma once

#include "api/user.h"
#include "framework/architecture.h"

struct UserLocalData {
  bool bAutoLogin = false;
  template <class T>
  using Members = MemberTable<&T::bAutoLogin>;
};

// Data about the player that is saved on the device.
class UserLocalModel : public AbstractModel, public IUserLocalModel {
 public:
  UserLocalData localData;
  // Load and save `localData`. If this fails, the error is logged, and `localData` stays as it is.
  void DeserializeData();
  void SerializeData();

 private:
  void OnInit() override { DeserializeData(); }
};
