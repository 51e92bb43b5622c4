#pragma once

// Measures the device's performance, and chooses the picture settings for it.
class PerformanceMgr {
 public:
  enum class PerformanceLevel { High, Medium, Low };

  static PerformanceLevel DeterminePerformanceLevel();
  static float GetAverageFrameRate();
  static bool IsIOSPlatform();
  static void SetPerformanceMode(int level);  // 0: low, 1: medium, 2: high, -1: keeps the current quality
  static void ShowLog();
};
