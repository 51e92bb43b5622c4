#pragma once

#include "api/test.h"

class TestModel : public AbstractModel, public ITestModel {
 public:
  const std::array<std::string, kInputs>& ArrInputParams() const override { return arrInputParams_; }
  void SetInputParam(int index, std::string value) override { arrInputParams_.at(index) = std::move(value); }

 private:
  void OnInit() override {}
  std::array<std::string, kInputs> arrInputParams_;
};

class TestSystem : public AbstractSystem, public ITestSystem {
 public:
  void TestShock() override;
  void ShowNormalAwardGet() override;

 private:
  void OnInit() override {}
};
