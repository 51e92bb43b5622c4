#pragma once
// The engine's log: one line at a time, from any thread, to the standard error output and to one hook.

#include <functional>
#include <string>
#include <string_view>

enum class LogLevel { Debug, Info, Warning, Error, Exception, Off };

// Called on the writing thread. What it logs itself is written, but not reported to it again.
using LogHook = std::function<void(LogLevel level, const std::string& text, const std::string& trace)>;

void Log(LogLevel level, std::string_view text, std::string_view trace = {});
inline void LogInfo(std::string_view text) { Log(LogLevel::Info, text); }
inline void LogWarning(std::string_view text) { Log(LogLevel::Warning, text); }
inline void LogError(std::string_view text) { Log(LogLevel::Error, text); }
void LogException(std::exception_ptr failure, std::string_view where);

void SetLogLevel(LogLevel lowest);  // of what is printed; the hook hears everything
void SetLogHook(LogHook hook);
