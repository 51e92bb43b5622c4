#pragma once

// The device's performance, and the picture settings for it. SetPerformanceMode only has an effect in a web browser.
class PerformanceMgr {
 public:
  enum class PerformanceLevel { High, Medium, Low };

  static PerformanceLevel DeterminePerformanceLevel();
  static float GetAverageFrameRate();
  static bool IsIOSPlatform();
  static void SetPerformanceMode(int level);  // 0: low, 1: medium, 2: high, -1: the current quality level
  static void ShowLog();
};
