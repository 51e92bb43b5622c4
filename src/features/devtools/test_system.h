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

class TestSystem : public AbstractSystem {
 public:
  void TestShock();           // vibrates as set in the developer panel
  void ShowNormalAwardGet();  // shows a sample award

 private:
  void OnInit() override {}
};
