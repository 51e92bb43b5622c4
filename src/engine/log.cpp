#include "engine/log.h"

#include <atomic>
#include <cstdio>

namespace {

std::atomic<LogLevel> lowest = LogLevel::Warning;
std::mutex hookLock;
std::shared_ptr<const LogHook> hook;
thread_local bool reporting = false;

constexpr const char* kNames[] = {"debug", "info", "warning", "error", "exception"};

}  // namespace

void Log(LogLevel level, std::string_view text, std::string_view trace) {
  if (level >= lowest && level < LogLevel::Off) {
    std::string line = std::string(kNames[int(level)]) + ": " + std::string(text) + "\n";
    std::fwrite(line.data(), 1, line.size(), stderr);
  }
  if (reporting) return;
  std::shared_ptr<const LogHook> current;
  {
    std::lock_guard guard(hookLock);
    current = hook;
  }
  if (!current) return;
  reporting = true;
  try {
    (*current)(level, std::string(text), std::string(trace));
  } catch (...) {
    std::fputs("error: the log hook failed\n", stderr);
  }
  reporting = false;
}

void LogException(std::exception_ptr failure, std::string_view where) {
  std::string what = "unknown failure";
  try {
    if (failure) std::rethrow_exception(failure);
  } catch (const std::exception& error) {
    what = error.what();
  } catch (...) {
  }
  Log(LogLevel::Exception, std::string(where) + ": " + what);
}

void SetLogLevel(LogLevel level) { lowest = level; }

void SetLogHook(LogHook next) {
  std::lock_guard guard(hookLock);
  hook = next ? std::make_shared<const LogHook>(std::move(next)) : nullptr;
}
