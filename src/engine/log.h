#pragma once
// The engine's log. Lines can come from any thread. Each one is printed to the standard error output, and passed to a
// callback, the hook.

#include <functional>
#include <string>
#include <string_view>

enum class LogLevel { Debug, Info, Warning, Error, Exception, Off };

// Called on the thread that logs. Lines that the hook itself logs are printed, but don't call the hook again.
using LogHook = std::function<void(LogLevel level, const std::string& text, const std::string& trace)>;

void Log(LogLevel level, std::string_view text, std::string_view trace = {});
inline void LogInfo(std::string_view text) { Log(LogLevel::Info, text); }
inline void LogWarning(std::string_view text) { Log(LogLevel::Warning, text); }
inline void LogError(std::string_view text) { Log(LogLevel::Error, text); }
void LogException(std::exception_ptr failure, std::string_view where);

void SetLogLevel(LogLevel lowest);  // sets which lines are printed; the function from SetLogHook gets all lines
void SetLogHook(LogHook hook);
