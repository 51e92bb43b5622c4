#pragma once
// Watches how much memory the game uses.

#include <cstdint>
#include <string>
#include <vector>

#include "framework/callbacks.h"

constexpr float kCriticalMemory = 1.4f;  // a warning is critical at 1.4 times the warning threshold
enum class MemoryWarningLevel { Warning, Critical };
struct MemoryWarningRecord {
  std::int64_t Timestamp = 0;  // the device's clock, milliseconds since 1970
  float MemoryUsageMB = 0;
  MemoryWarningLevel Level = MemoryWarningLevel::Warning;
  std::string Message;
};
struct MemoryStatistics {
  std::int64_t TotalMemoryMB = 0, UsedMemoryMB = 0, AvailableMemoryMB = 0;
  float UsagePercentage = 0, ThresholdMB = 0;
  int WarningCount = 0;
  bool IsMonitoring = false;
};

struct IMemoryMonitorSystem {
  virtual void StartMonitoring() = 0;
  virtual void StopMonitoring() = 0;
  virtual void SetMemoryThreshold(float thresholdMB) = 0;
  virtual float GetCurrentMemoryUsage() const = 0;  // in MB
  virtual float GetMemoryUsagePercentage() const = 0;
  virtual void ForceGarbageCollection() = 0;  // frees unused memory
  virtual std::string GetDetailedMemoryInfo() const = 0;
  virtual void SetCheckInterval(float seconds) = 0;
  virtual MemoryStatistics GetMemoryStatistics() const = 0;
  virtual std::vector<MemoryWarningRecord> GetWarningRecords() const = 0;
  virtual void ClearWarningRecords() = 0;
  virtual EasyEvent<float>& OnMemoryWarning() = 0;  // argument: memory in use, in MB
  virtual EasyEvent<float>& OnMemoryCritical() = 0;

 protected:
  ~IMemoryMonitorSystem() = default;
};
