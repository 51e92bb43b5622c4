#include "base/debuger.h"

namespace Debuger {
namespace {

std::atomic<SDK::LogLevel> level = SDK::LogLevel::ALL;

ILog& Logger() {
  static ILog& logger = LogManager::Instance().GetLogger("Debuger");
  return logger;
}

}  // namespace

void LogDebug(const TextValue& msg) { Logger().LogDebug(msg); }
void Log(const TextValue& msg) { Logger().Log(msg); }
void LogWarning(const TextValue& msg) { Logger().LogWarning(msg); }
void LogError(const TextValue& msg) { Logger().LogError(msg); }
void LogDebugFormat(std::string_view format, ILog::Arguments args) { Logger().LogDebugFormat(format, args); }
void LogFormat(std::string_view format, ILog::Arguments args) { Logger().LogFormat(format, args); }
void LogWarningFormat(std::string_view format, ILog::Arguments args) { Logger().LogWarningFormat(format, args); }
void LogErrorFormat(std::string_view format, ILog::Arguments args) { Logger().LogErrorFormat(format, args); }

void SetLogType(LogType type) {
  static constexpr struct {
    const char* name;
    SDK::LogLevel level;
  } kTypes[] = {{"error", SDK::LogLevel::ERROR},
                {"warning", SDK::LogLevel::WARN},
                {"info", SDK::LogLevel::INFO},
                {"debug", SDK::LogLevel::DEBUG},
                {"all", SDK::LogLevel::ALL}};
  const auto& chosen = kTypes[std::clamp(int(type), 0, 4)];
  Log(std::string("[SDK]:[Debuger] ->  log level : ") + chosen.name);
  level = chosen.level;
  Logger().SetLevel(level);
}

SDK::LogLevel LogLevel() { return level; }

}  // namespace Debuger
