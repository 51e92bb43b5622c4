#pragma once
// Levels and what they unlock.

struct ILevelSystem {
 protected:
  ~ILevelSystem() = default;
};
