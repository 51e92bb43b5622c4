#pragma once
// The base of tests that need an engine. Each test has its own engine, and collects the errors in the log.

#include <gmock/gmock.h>

#include "engine/frame.h"
#include "engine/log.h"

inline std::vector<std::string> told;
inline void Tell(std::string line) { told.push_back(std::move(line)); }
inline auto Teller(std::string line) {
  return [line] { Tell(line); };
}
inline std::vector<std::string> TakeLog() { return std::exchange(told, {}); }

struct World : testing::Test {
  std::vector<std::string> failures;  // errors in the log
  Engine engine;

  World() {
    told.clear();
    SetLogLevel(LogLevel::Off);
    SetLogHook([this](LogLevel level, const std::string& text, const std::string&) {
      if (level >= LogLevel::Error) failures.push_back(text);
    });
  }
  ~World() override { SetLogHook({}); }
};
