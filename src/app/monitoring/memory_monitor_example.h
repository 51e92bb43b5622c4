#pragma once

#include "api/base_classes.h"
#include "api/memory.h"
#include "engine/element.h"

// For developers: shows how much memory is used, in a corner of the screen. Keys:
// - M: writes the details to the log
// - G: frees unused memory
// - T: starts or stops the monitor
class MemoryMonitorExample : public AbstractMonoController {
 public:
  float memoryThresholdMB = 1000;
  float checkInterval = 5;  // seconds between two checks
  bool autoStart = true, showDebugInfo = true;

  void SetMemoryThreshold(float MB);
  MemoryStatistics GetMemoryStatistics() const { return monitor->GetMemoryStatistics(); }
  std::vector<MemoryWarningRecord> GetWarningRecords() const { return monitor->GetWarningRecords(); }

 private:
  void OnStart() override;
  void OnFrame() override;
  void OnWarning(float used);
  void OnCritical(float used);
  void Toggle();
  void ShowPanel();

  Ref<IMemoryMonitorSystem> monitor;
  Ref<Text> figures;
};
