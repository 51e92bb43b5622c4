#pragma once
// The challenge games: merge board and pipe game.

#include <string>

struct IBLevelSystem {
  virtual void Reset() = 0;
  virtual void InitChallengeData() = 0;
  virtual void NormalItemNum(int num) = 0;  // of the merge board's tokens
  virtual std::string GetTips(int index) = 0;
  virtual int GetBLevelType() = 0;

 protected:
  ~IBLevelSystem() = default;
};

struct IWaterPipeSystem {
 protected:
  ~IWaterPipeSystem() = default;
};

struct IBLevelModel {
  virtual void TakeConfig(const std::string& json) = 0;  // the feature's configuration text

 protected:
  ~IBLevelModel() = default;
};

struct IWaterPipeModel {
 protected:
  ~IWaterPipeModel() = default;
};
