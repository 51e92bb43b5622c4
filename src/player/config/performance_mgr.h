#pragma once

// Measures the device's performance, and chooses the picture settings for it.
class PerformanceMgr {
 public:
  enum class PerformanceLevel { High, Medium, Low };

  static PerformanceLevel DeterminePerformanceLevel();
  static float GetAverageFrameRate();
  static bool IsIOSPlatform();
  // Sets resolution, quality and frame rate. Only works on the web platform. 0: low, 1: medium, 2: high, -1: chosen by
  // the current quality.
  static void SetPerformanceMode(int level);
  static void ShowLog();
};
