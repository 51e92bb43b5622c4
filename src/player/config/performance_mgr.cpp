#include "player/config/performance_mgr.h"

#include "base/texts.h"
#include "engine/device.h"
#include "engine/log.h"
#include "engine/time.h"

namespace {

struct Mode {
  int width, height, quality, framesPerSecond;
  LogLevel logged;
};
constexpr Mode kModes[] = {
    {960, 640, 2, 30, LogLevel::Error},
    {1280, 720, 2, 30, LogLevel::Error},
    {1280, 720, 3, 60, LogLevel::Error},
};

}  // namespace

float PerformanceMgr::GetAverageFrameRate() {
  const float frame = Time::RealDelta();
  if (!(frame > 0)) return 0;
  const float count = std::ceil(1 / frame);
  return count / (count * frame);
}

PerformanceMgr::PerformanceLevel PerformanceMgr::DeterminePerformanceLevel() {
  const int frequency = Device().processorMegahertz, graphics = Device().graphicsMegabytes;
  const float rate = GetAverageFrameRate();
  LogInfo("Performance processorFrequency: " + TextOf(frequency) + " ,graphicsMemorySize: " + TextOf(graphics) +
          " ,frameRate: " + TextOf(rate));
  if (frequency >= 3000 && graphics >= 2048 && rate >= 60) return PerformanceLevel::High;
  if (rate >= 30 && graphics >= 1024 && frequency >= 2000) return PerformanceLevel::Medium;
  return PerformanceLevel::Low;
}

bool PerformanceMgr::IsIOSPlatform() {
  const std::string& system = Device().operatingSystem;
  return system.find("iPhone") != system.npos || system.find("iPad") != system.npos;
}

void PerformanceMgr::ShowLog() {
  const ScreenWishes& screen = ScreenSettings();
  LogInfo(FormatText("QualitySetting anisotropicFiltering:{0},antiAliasing:{1},level:{2}", "Disable",
                     screen.antiAliasing, screen.qualityLevel));
  LogInfo(FormatText("QualitySetting vSyncCount:{0},realtimeReflectionProbes:{1},pixelLightCount:{2}",
                     screen.verticalSync, false, 0));
}

void PerformanceMgr::SetPerformanceMode(int level) {
  if (Device().platform != Platform::Web) return;
  if (level == -1) level = Device().graphics.empty() ? 0 : ScreenSettings().qualityLevel;
  LogInfo("Application.platform:Web,devicePerformanceLevel:" + TextOf(level) +
          ",IsIOSPlatform:" + TextOf(IsIOSPlatform()));
  ShowLog();
  const Mode& mode = kModes[level == 0 || level == 1 ? level : 2];
  Device().screenWidth = mode.width;
  Device().screenHeight = mode.height;
  ScreenWishes& screen = ScreenSettings();
  screen.qualityLevel = mode.quality;
  screen.antiAliasing = 0;
  screen.verticalSync = 0;
  screen.framesPerSecond = mode.framesPerSecond;
  SetLogLevel(mode.logged);
  ShowLog();
}
