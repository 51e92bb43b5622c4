#include "startup/report.h"

#include "base/numbers.h"
#include "base/util.h"
#include "engine/log.h"
#include "engine/node.h"
#include "startup/base_vexo_game_plat.h"
#include "startup/plat_action_id.h"

namespace {

enum EventId { kHardware = 1001, kRunTime = 1002, kCustom = 1017 };

std::string Head(const char* tag, std::int32_t eventId) {
  const BaseVexoGamePlat& plat = BaseVexoGamePlat::GetInstance();
  return FormatText("{0}|{1}|{2}|{3}|{4}", tag, plat.PlatName, SDK::Timer::GetTimeStamp(false),
                    plat.UserIdInBaseUrl("1"), eventId);
}

void Send(std::string line, Report::Values data) {
  for (const TextValue& value : data) line += "|" + TextOf(value);
  BaseVexoGamePlat::GetInstance().DoAction(platActionID::actionNewReport, line);
}

// Reads a text such as "total|free", which has two sizes.
Report::Space ParseSpace(const std::string& info, const char* error) {
  Report::Space space;
  const auto parts = Split(info, '|');
  if (parts.size() < 2) return space;
  for (auto [part, value] : {std::pair(&parts[0], &space.total), std::pair(&parts[1], &space.free)}) {
    const auto number = ParseNumber<std::int64_t>(*part);
    if (!number) {
      LogError(error + info + " 错误: " + *part);
      break;
    }
    *value = *number;
  }
  return space;
}

}  // namespace

std::string Report::GetCustomBaseInfo(std::int32_t eventId) { return Head("V5UD", eventId); }
std::string Report::GetCustomGPMBaseInfo(std::int32_t eventId) { return Head("GPM", eventId); }
void Report::SendEvent(std::int32_t eventId, Values data) { Send(GetCustomBaseInfo(eventId), data); }
void Report::SendGPMEvent(std::int32_t eventId, Values data) { Send(GetCustomGPMBaseInfo(eventId), data); }

void Report::SendCustomEvent(const std::string& module_, const std::string& eventName, std::int64_t step) {
  SendCustomEventToNumber(module_, eventName, step, 0);
}
void Report::SendCustomEventToNumber(const std::string& module_, const std::string& eventName, std::int64_t step,
                                     std::int64_t number) {
  SendEvent(kCustom, {module_, eventName, step, number, "0"});
}

void Report::SendHardwareGPMEvent(const Hardware& hardware) {
  SendGPMEvent(kHardware,
               {hardware.manufacturer, hardware.deviceModel, hardware.currentResolution, hardware.nativeResolution,
                hardware.osVersion, hardware.cpuCores, hardware.gpuName, hardware.memoryInfo, hardware.graphicsType,
                hardware.graphicsVersion, hardware.romInfo, hardware.curAppRunInfo});
}

void Report::SendHardwareRunTimeGPMEvent(const RunTime& runTime) {
  const Space memory = ParseMemoryInfo(runTime.memoryInfo);
  SendGPMEvent(kRunTime, {runTime.memoryInfo, memory.total, memory.free, runTime.parseMemoryInfo, runTime.batteryTem,
                          runTime.batteryLevel, runTime.downloadNetworkBytes, runTime.averageFPS, runTime.fpsJitter,
                          runTime.lowFrameRateRatio, runTime.jankCount, runTime.over100msRatio, GetCurrentSceneName(),
                          runTime.jitterCount});
}

Report::Space Report::ParseMemoryInfo(const std::string& info) { return ParseSpace(info, "内存信息解析失败: "); }
Report::Space Report::ParseRomInfo(const std::string& info) { return ParseSpace(info, "存储信息解析失败: "); }

std::string Report::GetCurrentSceneName() {
  const Scene* scene = Scene::Active();
  return scene ? scene->name : "NoSceneLoaded";
}
