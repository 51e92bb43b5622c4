#pragma once
// Developer tools.

struct ITestSystem {
 protected:
  ~ITestSystem() = default;
};

struct ITestModel {
 protected:
  ~ITestModel() = default;
};
