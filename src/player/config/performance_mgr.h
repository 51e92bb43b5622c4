#pragma once

// How much the device can do, and what that means for the picture. Modes are applied in a web player only.
class PerformanceMgr {
 public:
  enum class PerformanceLevel { High, Medium, Low };

  static PerformanceLevel DeterminePerformanceLevel();
  static float GetAverageFrameRate();
  static bool IsIOSPlatform();
  static void SetPerformanceMode(int level);  // 0 low, 1 medium, 2 high; -1: by the quality level that is set
  static void ShowLog();
};
