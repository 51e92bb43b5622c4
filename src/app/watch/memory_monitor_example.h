#pragma once

#include "api/bases.h"
#include "api/memory.h"
#include "engine/element.h"

// Starts the watch over memory and shows what it sees in a corner of the screen. For those who develop the game.
// M logs the details, G gives back what nobody holds, T stops and starts the watch.
class MemoryMonitorExample : public AbstractMonoController {
 public:
  float memoryThresholdMB = 1000;
  float checkInterval = 5;  // seconds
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
