#pragma once
// The challenge games: merge board and pipe game.

#include <string>

#include "protocol/message.h"

struct IBLevelSystem {
  virtual void Reset() = 0;
  virtual void InitChallengeData() = 0;
  virtual void NormalItemNum(int num) = 0;  // of the merge board's tokens
  virtual std::string GetTips(int index) = 0;
  virtual int GetBLevelType() = 0;
  virtual void CacheData() = 0;  // takes over what the platform knows of the challenge
  virtual std::string GetIconPath() = 0;
  virtual void OpenGame() = 0;
  virtual void OutTime() = 0;    // the challenge is over
  virtual void CountSpin() = 0;  // with all its tokens collected, every so many spins offer the challenge

 protected:
  ~IBLevelSystem() = default;
};

struct IWaterPipeSystem {
 protected:
  ~IWaterPipeSystem() = default;
};

struct IBLevelModel {
  virtual void TakeConfig(const std::string& json) = 0;  // the feature's configuration text
  virtual msg::Sub<PlatEvent::Merge_Wheel>& WheelData() = 0;
  virtual msg::Sub<PlatEvent::Rsp_MoveTool2>& MoveTool2Data() = 0;

 protected:
  ~IBLevelModel() = default;
};

struct IWaterPipeModel {
  virtual msg::Sub<PlatEvent::PipeGame>& GameInfo() = 0;

 protected:
  ~IWaterPipeModel() = default;
};
