#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/club.h"
#include "framework/architecture.h"

class NullClubSystem : public AbstractSystem, public IClubSystem {
  void OnInit() override {}
  void OpenClub() override {}
};

class NullClubModel : public AbstractModel, public IClubModel {
  void OnInit() override {}
  void ForbidShow(bool) override {}
};

class NullClubNet : public AbstractNetEx, public IClubNet {
  void OnInit() override {}
  void ReqGetClubInfo() override {}
};
