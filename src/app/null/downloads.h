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
  void StartXZModule(const std::string&, const UILobbyXZThemeData&, Finished callback) override {
    if (callback) callback(true, true);
  }
  void StartXZTheme(const std::string&, const UILobbyXZThemeData&, Finished callback) override {
    if (callback) callback(true, true);
  }
  void StartXZFeatureTheme(const std::string&, Node&, Finished callback) override {
    if (callback) callback(true, true);
  }
  int GetXZModuleNum() const override { return 0; }
  void RemoveHotByType(const std::string&) override {}
  void ReportClickUnFinish(const std::string&) override {}
  void ReportLevelUpUnFinish(const std::string&) override {}
};
