#pragma once
// Sends reports for statistics on how the game is used. The native layer transmits them. Main thread only.

#include <cstdint>
#include <initializer_list>
#include <string>

#include "base/texts.h"

struct Report {
  using Values = std::initializer_list<TextValue>;

  // Reports an event. `step`: a number for the event, such as a duration.
  static void SendCustomEvent(const std::string& module_, const std::string& eventName, std::int64_t step);
  static void SendCustomEventToNumber(const std::string& module_, const std::string& eventName, std::int64_t step,
                                      std::int64_t number);

  struct Hardware {
    std::string manufacturer, deviceModel, currentResolution, nativeResolution, osVersion;
    std::int32_t cpuCores = 0;
    std::string gpuName, memoryInfo, graphicsType, graphicsVersion, romInfo;
    std::int64_t curAppRunInfo = 0;
  };
  static void SendHardwareGPMEvent(const Hardware& hardware);

  struct RunTime {
    std::string memoryInfo;  // total and free memory, as "total|free"
    std::string parseMemoryInfo;
    std::string batteryTem;
    std::int32_t batteryLevel = 0;
    std::string downloadNetworkBytes;
    float averageFPS = 0, fpsJitter = 0, lowFrameRateRatio = 0;
    std::int32_t jankCount = 0;
    float over100msRatio = 0;
    std::int32_t jitterCount = 0;
  };
  static void SendHardwareRunTimeGPMEvent(const RunTime& runTime);

  static void SendEvent(std::int32_t eventId, Values data);
  static void SendGPMEvent(std::int32_t eventId, Values data);
  static std::string GetCustomBaseInfo(std::int32_t eventId);
  static std::string GetCustomGPMBaseInfo(std::int32_t eventId);

  struct Space {
    std::int64_t total = -1, free = -1;
  };
  static Space ParseMemoryInfo(const std::string& info);
  static Space ParseRomInfo(const std::string& info);
  static std::string GetCurrentSceneName();
};
