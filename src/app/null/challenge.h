#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/challenge.h"
#include "framework/architecture.h"

class NullBLevelSystem : public AbstractSystem, public IBLevelSystem {
  void OnInit() override {}
  void Reset() override {}
  void InitChallengeData() override {}
  void NormalItemNum(int) override {}
  std::string GetTips(int) override { return {}; }
  int GetBLevelType() override { return 0; }
  void CacheData() override {}
  std::string GetIconPath() override { return "9_0"; }
  void OpenGame() override {}
  void OutTime() override {}
  void CountSpin() override {}
};

class NullWaterPipeSystem : public AbstractSystem, public IWaterPipeSystem {
  void OnInit() override {}
};

class NullBLevelModel : public AbstractModel, public IBLevelModel {
  void OnInit() override {}
  void TakeConfig(const std::string&) override {}
  msg::Sub<PlatEvent::Merge_Wheel>& WheelData() override { return wheelData_; }
  msg::Sub<PlatEvent::Rsp_MoveTool2>& MoveTool2Data() override { return moveTool2Data_; }
  msg::Sub<PlatEvent::Merge_Wheel> wheelData_;
  msg::Sub<PlatEvent::Rsp_MoveTool2> moveTool2Data_;
};

class NullWaterPipeModel : public AbstractModel, public IWaterPipeModel {
  void OnInit() override {}
  msg::Sub<PlatEvent::PipeGame>& GameInfo() override { return gameInfo_; }
  msg::Sub<PlatEvent::PipeGame> gameInfo_;
};
