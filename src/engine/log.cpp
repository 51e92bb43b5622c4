#include "engine/log.h"

#include <atomic>
#include <cstdio>
#include <deque>

#include "engine/engine_state.h"
#include "engine/latest_lines.h"

namespace {

std::atomic<LogLevel> lowest = LogLevel::Warning;
std::mutex hookLock;
std::shared_ptr<const LogHook> hook;
thread_local bool reporting = false;

std::mutex latestLock;
std::deque<std::string>& Latest() {
  static auto& lines = *new std::deque<std::string>;  // never destroyed, since threads may log until the program ends
  return lines;
}

constexpr const char* kNames[] = {"debug", "info", "warning", "error", "exception"};

}  // namespace

void Log(LogLevel level, std::string_view text, std::string_view trace) {
  if (level >= lowest && level < LogLevel::Off) {
    std::string line = std::string(kNames[int(level)]) + ": " + std::string(text) + "\n";
    std::fwrite(line.data(), 1, line.size(), stderr);
    constexpr std::size_t kMaxLines = 40;
    line.pop_back();
    std::lock_guard guard(latestLock);
    Latest().push_back(std::move(line));
    if (Latest().size() > kMaxLines) Latest().pop_front();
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
  } catch (const TooLate&) {
    return;
  } catch (const std::exception& error) {
    what = error.what();
  } catch (...) {
  }
  Log(LogLevel::Exception, std::string(where) + ": " + what);
}

std::vector<std::string> LatestLines() {
  std::lock_guard guard(latestLock);
  return {Latest().begin(), Latest().end()};
}

void SetLogLevel(LogLevel level) { lowest = level; }

void SetLogHook(LogHook next) {
  std::lock_guard guard(hookLock);
  hook = next ? std::make_shared<const LogHook>(std::move(next)) : nullptr;
}
