#pragma once
// Developer tools.

#include <array>
#include <string>

#include "framework/architecture.h"

// Numbers and texts that a developer has typed into the developer panel.
struct ITestModel {
  static constexpr int kInputs = 10;
  virtual const std::array<std::string, kInputs>& ArrInputParams() const = 0;
  virtual void SetInputParam(int index, std::string value) = 0;
  // A switch in the developer panel. If false, no pop-ups open after a login, which makes tests easier.
  bool RealGame = true;

 protected:
  ~ITestModel() = default;
};
