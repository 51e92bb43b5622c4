#pragma once

#include "engine/log.h"

// What the engine's log gets at error level while this stands.
struct LoggedErrors : std::vector<std::string> {
  LoggedErrors() {
    SetLogHook([this](LogLevel level, const std::string& text, const std::string&) {
      if (level == LogLevel::Error) push_back(text);
    });
  }
  ~LoggedErrors() { SetLogHook({}); }
};
