#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/signed.h"
#include "framework/architecture.h"

class NullSignedSystem : public AbstractSystem, public ISignedSystem {
  void OnInit() override {}
  void CheckLoginTimeAndRefershData() override {}
  int CreateDays() const override { return 0; }
  bool IsFirstLoginToday(bool) override { return false; }
  void SaveFirstLogin() override {}
};
