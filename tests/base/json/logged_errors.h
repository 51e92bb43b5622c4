#pragma once

#include "engine/log.h"

// Collects the errors in the engine's log, as long as this object exists.
struct LoggedErrors : std::vector<std::string> {
  LoggedErrors() {
    SetLogHook([this](LogLevel level, const std::string& text, const std::string&) {
      if (level == LogLevel::Error) push_back(text);
    });
  }
  ~LoggedErrors() { SetLogHook({}); }
};
