#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/user.h"
#include "framework/architecture.h"

class NullUserModel : public AbstractModel, public IUserModel {
  void OnInit() override {}
  std::int64_t Gold() const override { return 0; }
};

class NullUserLocalModel : public AbstractModel, public IUserLocalModel {
  void OnInit() override {}
};

class NullPersonalInformationModel : public AbstractModel, public IPersonalInformationModel {
  void OnInit() override {}
};
