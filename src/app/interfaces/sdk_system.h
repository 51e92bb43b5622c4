#pragma once
// The way to the SDK and the native layer.

#include <cstdint>
#include <string>

struct ISDKSystem {
  virtual std::string GetPlatVersion() const = 0;  // of the native layer
  virtual std::int64_t GetServerTime() const = 0;  // seconds since 1970
  virtual bool IsNewUser() const = 0;              // registered just now

 protected:
  ~ISDKSystem() = default;
};
