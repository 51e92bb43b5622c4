#pragma once
// The device's performance, and the picture quality that follows from it.

#include <string>

#include "engine/material.h"
#include "engine/node.h"

namespace DevicePerformanceData {

enum class PerformanceTier { Low, Medium, High, Ultra };

float CalculateCPUScore();  // each score is from 0 to 1
float CalculateGPUScore();
float CalculateMemoryScore();
float CalculateScreenScore();
int GetDeviceScore();  // 0 to 1000
PerformanceTier TierOf(int score);
PerformanceTier GetPerformanceTier();
std::string GetRecommendedQualityLevel();
std::string GetDetailedPerformanceInfo();
bool IsMobilePlatform();

}  // namespace DevicePerformanceData

// Applies a quality level. The first object stays for the whole run; any further one deletes itself.
class GraphicsQualityManager : public Component {
 public:
  using QualityLevel = DevicePerformanceData::PerformanceTier;
  static inline Ref<GraphicsQualityManager> Instance;
  // Names of the render pipelines.
  std::string lowQualityAsset = "low", mediumQualityAsset = "medium", highQualityAsset = "high";

  QualityLevel GetCurrentQualityLevel() const { return currentQualityLevel; }
  void SetQualityLevel(QualityLevel level);
  void ApplyQualityLevel(QualityLevel level);
  void CycleToNextQualityLevel();
  const std::string& Pipeline() const { return pipeline_; }  // name of the current render pipeline

 private:
  void OnWake() override;
  QualityLevel currentQualityLevel = QualityLevel::Medium;
  std::string pipeline_;
};

// Chooses the level for this device, unless the player has chosen one.
class AutoQualityDetector : public Component {
 public:
  bool detectOnStart = true, allowUserOverride = true, showDebugInfo = false;
  void AutoDetectAndApplyQuality();
  void OnUserSetQuality();
  void ResetQualitySettings();

 private:
  void OnStart() override {
    if (detectOnStart) AutoDetectAndApplyQuality();
  }
};
