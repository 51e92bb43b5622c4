#pragma once
// The log for code that has no logger of its own. Callable from any thread.

#include "base/log_manager.h"

namespace Debuger {

enum class LogType { error, warning, info, debug, all };

void LogDebug(const TextValue& msg);
void Log(const TextValue& msg);
void LogWarning(const TextValue& msg);
void LogError(const TextValue& msg);
void LogDebugFormat(std::string_view format, ILog::Arguments args = {});
void LogFormat(std::string_view format, ILog::Arguments args = {});
void LogWarningFormat(std::string_view format, ILog::Arguments args = {});
void LogErrorFormat(std::string_view format, ILog::Arguments args = {});

void SetLogType(LogType type);
SDK::LogLevel LogLevel();

}  // namespace Debuger
