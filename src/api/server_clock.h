#pragma once

#include <cstdint>

struct IServerClock {
  virtual std::int64_t GetServerTime() const = 0;  // Unix seconds
  std::int64_t GetServerMillTime() const { return GetServerTime() * 1000; }

 protected:
  ~IServerClock() = default;
};
