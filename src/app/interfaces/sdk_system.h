#pragma once
// The way to the SDK and the native layer.

struct ISDKSystem {
 protected:
  ~ISDKSystem() = default;
};
