#pragma once

#include "api/user.h"
#include "framework/architecture.h"

struct UserLocalData {
  bool bAutoLogin = false;
  template <class T>
  using Members = MemberTable<&T::bAutoLogin>;
};

// What the device remembers of its player.
class UserLocalModel : public AbstractModel, public IUserLocalModel {
 public:
  UserLocalData localData;
  // A failure is logged, and the record stays as it was.
  void DeserializeData();
  void SerializeData();

 private:
  void OnInit() override { DeserializeData(); }
};
