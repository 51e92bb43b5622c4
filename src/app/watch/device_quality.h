#pragma once
// How good the device is, and how much of the picture it gets for that.

#include <string>

#include "engine/material.h"
#include "engine/node.h"

namespace DevicePerformanceData {

enum class PerformanceTier { Low, Medium, High, Ultra };

float CalculateCPUScore();  // each from 0 to 1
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

// There is one for the whole run; later ones end themselves.
class GraphicsQualityManager : public Component {
 public:
  using QualityLevel = DevicePerformanceData::PerformanceTier;
  static inline Ref<GraphicsQualityManager> Instance;
  std::string lowQualityAsset = "low", mediumQualityAsset = "medium", highQualityAsset = "high";  // how it is drawn

  QualityLevel GetCurrentQualityLevel() const { return currentQualityLevel; }
  void SetQualityLevel(QualityLevel level);
  void ApplyQualityLevel(QualityLevel level);
  void CycleToNextQualityLevel();
  const std::string& Pipeline() const { return pipeline_; }  // in use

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
