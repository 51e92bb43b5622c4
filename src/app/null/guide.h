#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/guide.h"
#include "framework/architecture.h"

class NullRookieRoadSystem : public AbstractSystem, public IRookieRoadSystem {
  void OnInit() override {}
};

class NullRookieModel : public AbstractModel, public IRookieModel {
  void OnInit() override {}
};
