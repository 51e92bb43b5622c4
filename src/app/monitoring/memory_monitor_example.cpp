#include "app/monitoring/memory_monitor_example.h"

#include "base/texts.h"
#include "engine/frame.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/resources.h"

void MemoryMonitorExample::OnStart() {
  monitor = GetSystem<IMemoryMonitorSystem>();
  monitor->SetMemoryThreshold(memoryThresholdMB);
  monitor->SetCheckInterval(checkInterval);
  monitor->OnMemoryWarning().Register(*this, [this](float used) { OnWarning(used); });
  monitor->OnMemoryCritical().Register(*this, [this](float used) { OnCritical(used); });
  if (autoStart) {
    monitor->StartMonitoring();
    LogInfo("Memory monitoring started automatically.");
  }
  if (!showDebugInfo) return;
  LogInfo(monitor->GetDetailedMemoryInfo());
  ShowPanel();
}

void MemoryMonitorExample::OnFrame() {
  if (showDebugInfo && Input::KeyPressed(Key::M)) LogInfo(monitor->GetDetailedMemoryInfo());
  if (Input::KeyPressed(Key::G)) monitor->ForceGarbageCollection();
  if (Input::KeyPressed(Key::T)) Toggle();
}

void MemoryMonitorExample::Toggle() {
  if (monitor->GetMemoryStatistics().IsMonitoring)
    monitor->StopMonitoring();
  else
    monitor->StartMonitoring();
}

void MemoryMonitorExample::OnWarning(float used) {
  LogWarning(FormatText("Memory Warning: {0:F2}MB >= {1}MB", used, memoryThresholdMB));
  LogInfo("Game quality reduced due to memory warning.");
}

void MemoryMonitorExample::OnCritical(float used) {
  LogError(FormatText("Memory Critical: {0:F2}MB >= {1}MB", used, memoryThresholdMB * kCriticalMemory));
  monitor->ForceGarbageCollection();
  LogInfo("Resources cleaned due to memory critical warning.");
}

void MemoryMonitorExample::SetMemoryThreshold(float MB) {
  memoryThresholdMB = MB;
  if (monitor) monitor->SetMemoryThreshold(MB);
  LogInfo(FormatText("Memory threshold set to: {0}MB", MB));
}

void MemoryMonitorExample::ShowPanel() {
  constexpr int kTopOrder = 10'000;  // above everything else, including the log
  constexpr Vec2 kSize{300, 200}, kFigures{168, 180}, kButton{112, 52};
  Node* canvas = AddCanvas("MemoryMonitor", kTopOrder);
  canvas->SetParent(node);
  canvas->GetOrAdd<CanvasScaler>();
  Node* box = AddPanel(canvas, "box", kSize)->node;
  box->anchorMin = box->anchorMax = box->pivot = {0, 1};
  box->anchoredPosition = {10, -10};
  figures = AddText(box, "figures", kFigures, "", 17);
  figures->node->anchoredPosition = {-56, 0};
  const std::pair<const char*, std::function<void()>> buttons[] = {
      {"Show Info", [this] { LogInfo(monitor->GetDetailedMemoryInfo()); }},
      {"Force GC", [this] { monitor->ForceGarbageCollection(); }},
      {"Toggle Monitor", [this] { Toggle(); }}};
  float y = kButton.y + 6;
  for (const auto& [caption, press] : buttons) {
    Button* button = AddButton(box, caption, kButton, caption);
    button->node->anchoredPosition = {86, y};
    button->Click(*this, press);
    y -= kButton.y + 6;
  }
  const auto refresh = [this] {
    const MemoryStatistics now = monitor->GetMemoryStatistics();
    figures->SetText(FormatText("Memory Monitor\nUsed: {0:F1}MB\nTotal: {1}MB\nUsage: {2:F1}%\n", now.UsedMemoryMB,
                                now.TotalMemoryMB, now.UsagePercentage) +
                     FormatText("Threshold: {0}MB\nWarnings: {1}\nMonitoring: {2}", now.ThresholdMB, now.WarningCount,
                                now.IsMonitoring ? "ON" : "OFF"));
  };
  refresh();
  Every(*this, 0.5, refresh, Clocked::Real);
}
