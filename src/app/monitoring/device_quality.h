#pragma once
// Measures the device's performance, and chooses the picture quality for it.

#include <string>

#include "engine/material.h"
#include "engine/node.h"

namespace DevicePerformanceData {

enum class PerformanceTier { Low, Medium, High, Ultra };

float CalculateCPUScore();  // from 0 (slow) to 1 (fast), like the next three scores
float CalculateGPUScore();
float CalculateMemoryScore();
float CalculateScreenScore();
int GetDeviceScore();  // total score, from 0 to 1000
PerformanceTier TierOf(int score);
PerformanceTier GetPerformanceTier();
std::string GetRecommendedQualityLevel();
std::string GetDetailedPerformanceInfo();
bool IsMobilePlatform();

}  // namespace DevicePerformanceData

// Sets the picture quality. Only the first object stays; others delete themselves.
class GraphicsQualityManager : public Component {
 public:
  using QualityLevel = DevicePerformanceData::PerformanceTier;
  static inline Ref<GraphicsQualityManager> Instance;
  // Names of the render pipelines for the quality levels.
  std::string lowQualityAsset = "low", mediumQualityAsset = "medium", highQualityAsset = "high";

  QualityLevel GetCurrentQualityLevel() const { return currentQualityLevel; }
  void SetQualityLevel(QualityLevel level);
  void ApplyQualityLevel(QualityLevel level);
  void CycleToNextQualityLevel();
  const std::string& Pipeline() const { return pipeline_; }  // name of the render pipeline that is in use

 private:
  void OnWake() override;
  QualityLevel currentQualityLevel = QualityLevel::Medium;
  std::string pipeline_;
};

// At the start, sets the picture quality that fits the device, unless the player has chosen one.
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
