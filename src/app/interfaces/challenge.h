#pragma once
// The challenge games: merge board and pipe game.

struct IBLevelSystem {
 protected:
  ~IBLevelSystem() = default;
};

struct IWaterPipeSystem {
 protected:
  ~IWaterPipeSystem() = default;
};

struct IBLevelModel {
 protected:
  ~IBLevelModel() = default;
};

struct IWaterPipeModel {
 protected:
  ~IWaterPipeModel() = default;
};
