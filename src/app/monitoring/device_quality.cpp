#include "app/monitoring/device_quality.h"

#include "base/numbers.h"
#include "base/texts.h"
#include "engine/device.h"
#include "engine/log.h"
#include "engine/preferences.h"

namespace {

constexpr auto kUserSetQuality = "UserSetQuality";
constexpr int kDefaultMegahertz = 2000;  // used if the device doesn't report its speed

float Part(float value, float most) { return std::clamp(value / most, 0.f, 1.f); }
float Half(bool has) { return has ? 0.5f : 0; }

}  // namespace

namespace DevicePerformanceData {

bool IsMobilePlatform() { return Device().platform == Platform::Android || Device().platform == Platform::IPhone; }

float CalculateCPUScore() {
  const int megahertz = Device().processorMegahertz ? Device().processorMegahertz : kDefaultMegahertz;
  return (Part(float(Device().processorCores), 8) + Part(float(megahertz), 3000)) * 0.5f;
}
float CalculateGPUScore() {
  return (Half(Device().computeShaders) + Half(Device().instancedDrawing) +
          Part(float(Device().graphicsMegabytes), IsMobilePlatform() ? 4096 : 8192)) *
         0.5f;
}
float CalculateMemoryScore() {
  return (Half(Device().asyncReadBack) + Half(Device().asyncCompute) +
          Part(float(Device().memoryMegabytes), IsMobilePlatform() ? 8192 : 16384)) *
         0.5f;
}
float CalculateScreenScore() {
  return (Part(Device().dotsPerInch, 400) +
          Part(float(Device().screenWidth) * float(Device().screenHeight), 1920 * 1080)) *
         0.5f;
}

int GetDeviceScore() {
  const float score = CalculateCPUScore() * 0.35f + CalculateGPUScore() * 0.35f + CalculateMemoryScore() * 0.2f +
                      CalculateScreenScore() * 0.1f;
  return int(RoundEven(score * 1000));
}

PerformanceTier TierOf(int score) {
  using enum PerformanceTier;
  return score >= 900 ? Ultra : score >= 700 ? High : score >= 500 ? Medium : Low;
}
PerformanceTier GetPerformanceTier() { return TierOf(GetDeviceScore()); }

std::string GetRecommendedQualityLevel() {
  const PerformanceTier tier = GetPerformanceTier();
  return tier == PerformanceTier::Low ? "低质量" : tier == PerformanceTier::Medium ? "中质量" : "高质量";
}

std::string GetDetailedPerformanceInfo() {
  const DeviceFacts& device = Device();
  return FormatText("{0}\nCPU: {1}, {2} cores\nGPU: {3}, {4}MB\nMemory: {5}MB\nScreen: {6} x {7}, {8} dpi\n",
                    IsMobilePlatform() ? "Mobile" : "Desktop", device.processor, device.processorCores, device.graphics,
                    device.graphicsMegabytes, device.memoryMegabytes, device.screenWidth, device.screenHeight,
                    device.dotsPerInch) +
         FormatText("Scores: {0:F2} {1:F2} {2:F2} {3:F2}, {4} in all\nTier: {5}, {6}", CalculateCPUScore(),
                    CalculateGPUScore(), CalculateMemoryScore(), CalculateScreenScore(), GetDeviceScore(),
                    int(GetPerformanceTier()), GetRecommendedQualityLevel());
}

}  // namespace DevicePerformanceData

void GraphicsQualityManager::OnWake() {
  if (Instance) return node->Destroy();
  Instance = this;
  node->KeepAcrossScenes();
  ApplyQualityLevel(currentQualityLevel);
}

void GraphicsQualityManager::SetQualityLevel(QualityLevel level) {
  currentQualityLevel = level;
  ApplyQualityLevel(level);
}

void GraphicsQualityManager::ApplyQualityLevel(QualityLevel level) {
  const bool high = level >= QualityLevel::High;
  ScreenSettings().qualityLevel = high ? 3 : 2;
  ScreenSettings().verticalSync = 0;
  const std::string& asset = high                            ? highQualityAsset
                             : level == QualityLevel::Medium ? mediumQualityAsset
                                                             : lowQualityAsset;
  if (asset.empty())
    return LogError("Quality level " + TextOf(int(level)) + " cannot be applied: its render pipeline asset is empty");
  pipeline_ = asset;
  LogInfo("Quality level " + TextOf(int(level)));
}

void GraphicsQualityManager::CycleToNextQualityLevel() {
  using enum QualityLevel;
  constexpr QualityLevel kNextLevel[] = {Medium, High, Low, Ultra};
  SetQualityLevel(kNextLevel[int(currentQualityLevel)]);
}

void AutoQualityDetector::AutoDetectAndApplyQuality() {
  if ((allowUserOverride && Preferences::Has(kUserSetQuality)) || !GraphicsQualityManager::Instance) return;
  const auto tier = DevicePerformanceData::GetPerformanceTier();
  GraphicsQualityManager::Instance->SetQualityLevel(tier);
  LogInfo(showDebugInfo ? DevicePerformanceData::GetDetailedPerformanceInfo()
                        : "Quality level by the device: " + TextOf(int(tier)));
}

void AutoQualityDetector::OnUserSetQuality() {
  if (!allowUserOverride) return;
  Preferences::SetInt(kUserSetQuality, 1);
  Preferences::Save();
}

void AutoQualityDetector::ResetQualitySettings() {
  Preferences::Delete(kUserSetQuality);
  AutoDetectAndApplyQuality();
}
