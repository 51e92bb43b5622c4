#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/mission.h"
#include "framework/architecture.h"

class NullMissionSystem : public AbstractSystem, public IMissionSystem {
  void OnInit() override {}
  void ParseRspNormalTask() override {}
};

class NullNewSlotsPassSystem : public AbstractSystem, public INewSlotsPassSystem {
  void OnInit() override {}
  void InitNewSlotsData() override {}
};

class NullNewTaskSystem : public AbstractSystem, public INewTaskSystem {
  void OnInit() override {}
};

class NullMissionModel : public AbstractModel, public IMissionModel {
  void OnInit() override {}
  void TakeConfig(const std::string&) override {}
  void Reset() override {}
};

class NullNewSlotsPassModel : public AbstractModel, public INewSlotsPassModel {
  void OnInit() override {}
};

class NullNewTaskModel : public AbstractModel, public INewTaskModel {
  void OnInit() override {}
};
