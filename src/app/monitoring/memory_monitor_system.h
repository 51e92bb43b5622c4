#pragma once

#include "api/memory.h"
#include "engine/frame.h"
#include "framework/architecture.h"

class MemoryMonitorSystem : public AbstractSystem, public IMemoryMonitorSystem {
 public:
  void StartMonitoring() override;
  void StopMonitoring() override;
  void SetMemoryThreshold(float thresholdMB) override;
  float GetCurrentMemoryUsage() const override;
  float GetMemoryUsagePercentage() const override;
  void ForceGarbageCollection() override;
  std::string GetDetailedMemoryInfo() const override;
  void SetCheckInterval(float seconds) override;
  MemoryStatistics GetMemoryStatistics() const override;
  std::vector<MemoryWarningRecord> GetWarningRecords() const override { return _warningRecords; }
  void ClearWarningRecords() override;
  EasyEvent<float>& OnMemoryWarning() override { return onWarning_; }
  EasyEvent<float>& OnMemoryCritical() override { return onCritical_; }

 private:
  void OnInit() override;
  void Schedule();
  void Check();
  void AddWarning(MemoryWarningLevel level, float usage, EasyEvent<float>& listeners);

  bool _isMonitoring = false;
  float _memoryThresholdMB = 1000, _checkInterval = 1;
  TimerId _monitoringTimer;
  std::int64_t _totalMemoryMB = 0, _usedMemoryMB = 0, _availableMemoryMB = 0;
  std::vector<MemoryWarningRecord> _warningRecords;  // warnings so far, the oldest first
  EasyEvent<float> onWarning_, onCritical_;
};
