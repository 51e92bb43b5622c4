#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/downloads.h"
#include "framework/architecture.h"

class NullXZSystem : public AbstractSystem, public IXZSystem {
  void OnInit() override {}
  std::vector<std::string> MapReports() const override { return {}; }
  bool GetIsUpd(const std::string&) const override { return false; }
  void ReportCustomData(const std::string&, int, const std::string&) override {}
  bool CheckXZByType(const std::string&) override { return false; }
  void StartXZModuleInBack(const std::string&, std::function<void(bool)> callback, bool) override {
    if (callback) callback(true);
  }
  BindableProperty<bool>& CanClearRecord() override { return canClearRecord; }
  void ClearRecord() override {}
  BindableProperty<bool> canClearRecord;
};
