#include "app/monitoring/memory_monitor_system.h"

#include <malloc.h>

#include "base/texts.h"
#include "engine/device.h"
#include "engine/log.h"
#include "engine/resources.h"

namespace {

constexpr std::size_t kMaxRecords = 100;
constexpr float kMegabyte = 1 << 20;

}  // namespace

void MemoryMonitorSystem::OnInit() {
  _totalMemoryMB = Device().memoryMegabytes;
  LogInfo(FormatText("MemoryMonitorSystem initialized. Total system memory: {0}MB", _totalMemoryMB));
}

void MemoryMonitorSystem::StartMonitoring() {
  if (_isMonitoring) return LogWarning("Memory monitoring is already running.");
  _isMonitoring = true;
  Schedule();
  LogInfo("Memory monitoring started.");
}

void MemoryMonitorSystem::StopMonitoring() {
  if (!_isMonitoring) return LogWarning("Memory monitoring is not running.");
  _isMonitoring = false;
  Cancel(_monitoringTimer);
  LogInfo("Memory monitoring stopped.");
}

void MemoryMonitorSystem::Schedule() {
  Cancel(_monitoringTimer);
  _monitoringTimer = After(*this, _checkInterval, [this] {
    Check();
    if (_isMonitoring) Schedule();
  });
}

void MemoryMonitorSystem::Check() {
  const float usage = GetCurrentMemoryUsage();
  _usedMemoryMB = std::int64_t(usage);
  _availableMemoryMB = _totalMemoryMB - _usedMemoryMB;
  if (usage >= _memoryThresholdMB) {
    LogWarning(FormatText("Memory Warning: {0:F2}MB >= {1}MB", usage, _memoryThresholdMB));
    AddWarning(MemoryWarningLevel::Warning, usage, onWarning_);
  }
  if (usage >= _memoryThresholdMB * kCriticalMemory) {
    LogError(FormatText("Memory Critical: {0:F2}MB >= {1}MB", usage, _memoryThresholdMB * kCriticalMemory));
    AddWarning(MemoryWarningLevel::Critical, usage, onCritical_);
    ForceGarbageCollection();
  }
}

void MemoryMonitorSystem::AddWarning(MemoryWarningLevel level, float usage, EasyEvent<float>& listeners) {
  const char* name = level == MemoryWarningLevel::Warning ? "Warning" : "Critical";
  _warningRecords.push_back({.Timestamp = Time::WallMillis(),
                             .MemoryUsageMB = usage,
                             .Level = level,
                             .Message = FormatText("Memory {0}: {1:F2}MB", name, usage)});
  if (_warningRecords.size() > kMaxRecords) _warningRecords.erase(_warningRecords.begin());
  listeners.Trigger(usage);
}

void MemoryMonitorSystem::SetMemoryThreshold(float thresholdMB) {
  if (!(thresholdMB > 0)) return LogError("Memory threshold must be greater than 0.");
  _memoryThresholdMB = thresholdMB;
  LogInfo(FormatText("Memory threshold set to: {0}MB", thresholdMB));
}
void MemoryMonitorSystem::SetCheckInterval(float seconds) {
  if (!(seconds > 0)) return LogError("Check interval must be greater than 0.");
  _checkInterval = seconds;
  LogInfo(FormatText("Memory check interval set to: {0} seconds", seconds));
}

float MemoryMonitorSystem::GetCurrentMemoryUsage() const { return float(AllocatedBytes()) / kMegabyte; }
float MemoryMonitorSystem::GetMemoryUsagePercentage() const {
  return _totalMemoryMB < 1 ? 0 : GetCurrentMemoryUsage() / float(_totalMemoryMB) * 100;
}

void MemoryMonitorSystem::ForceGarbageCollection() {
  const float before = GetCurrentMemoryUsage();
  Resources::UnloadUnused();
  malloc_trim(0);
  LogInfo(FormatText("Garbage collection completed. Freed: {0:F2}MB", before - GetCurrentMemoryUsage()));
}

std::string MemoryMonitorSystem::GetDetailedMemoryInfo() const {
  const float used = GetCurrentMemoryUsage();
  return FormatText(
      "Memory Info:\nUsed Memory: {0:F2}MB\nTotal Memory: {1}MB\nUsage Percentage: {2:F2}%\nGC Memory: {3}MB\n"
      "Threshold: {4}MB\nWarning Count: {5}",
      used, _totalMemoryMB, GetMemoryUsagePercentage(), std::int64_t(used), _memoryThresholdMB,
      int(_warningRecords.size()));
}

MemoryStatistics MemoryMonitorSystem::GetMemoryStatistics() const {
  return {.TotalMemoryMB = _totalMemoryMB,
          .UsedMemoryMB = _usedMemoryMB,
          .AvailableMemoryMB = _availableMemoryMB,
          .UsagePercentage = GetMemoryUsagePercentage(),
          .ThresholdMB = _memoryThresholdMB,
          .WarningCount = int(_warningRecords.size()),
          .IsMonitoring = _isMonitoring};
}

void MemoryMonitorSystem::ClearWarningRecords() {
  _warningRecords.clear();
  LogInfo("Memory warning records cleared.");
}
