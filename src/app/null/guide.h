#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/guide.h"
#include "framework/architecture.h"

class NullGuideSystem : public AbstractSystem, public IGuideSystem {
  void Reset() override {}
  void OnInit() override {}
  bool IsNeedGuide() override { return false; }
  void StartGuide(int) override {}
  bool ShowAddBet(GuideAddBet) override { return false; }
};

class NullRookieRoadSystem : public AbstractSystem, public IRookieRoadSystem {
  void OnInit() override {}
};

class NullRookieModel : public AbstractModel, public IRookieModel {
  void OnInit() override {}
};
