#pragma once
// Developer tools.

#include <array>
#include <string>

#include "framework/architecture.h"

struct ITestSystem {
  virtual void TestShock() = 0;           // the device vibrates as the parameters say
  virtual void ShowNormalAwardGet() = 0;  // an award, for a look at it

 protected:
  ~ITestSystem() = default;
};

// What developers have typed in for their tests.
struct ITestModel {
  static constexpr int kInputs = 10;
  virtual const std::array<std::string, kInputs>& ArrInputParams() const = 0;
  virtual void SetInputParam(int index, std::string value) = 0;
  bool RealGame = true;  // off: nothing pops up after a login

 protected:
  ~ITestModel() = default;
};
