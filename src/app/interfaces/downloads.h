#pragma once
// Downloads of machines and feature modules.

struct IXZSystem {
 protected:
  ~IXZSystem() = default;
};
