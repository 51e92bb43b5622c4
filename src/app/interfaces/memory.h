#pragma once
// The watch over memory.

struct IMemoryMonitorSystem {
 protected:
  ~IMemoryMonitorSystem() = default;
};
