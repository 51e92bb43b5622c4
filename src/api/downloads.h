#pragma once
// Downloads of machines and feature modules.

#include "engine/assets.h"
#include "engine/node.h"
#include "framework/architecture.h"
#include "framework/bindable_property.h"
#include "framework/ui_panel.h"
#include "resources/asset_manager.h"

// The part of the lobby that a download covers with its progress.
struct UILobbyXZThemeData {
  AssetRef<Sprite> sprite;  // what is seen there
  int holeType = 0;         // 0 a machine, 2 a button
  Ref<Node> parent;
  bool isBigUI = false;
};

struct IXZSystem {
  virtual std::vector<std::string> MapReports() const = 0;   // the modules whose downloads are reported
  virtual bool GetIsUpd(const std::string& type) const = 0;  // it is being fetched now
  virtual void ReportCustomData(const std::string& type, int state, const std::string& text) = 0;
  virtual bool CheckXZByType(const std::string& type) = 0;  // that module must still be fetched
  virtual void StartXZByType(const std::string& type, CallbackXz callback) = 0;
  virtual std::int32_t ReplaceCheckXZByType(const std::string& type) = 0;  // 0: it is here, 1: not yet, 2: was begun
  virtual bool CheckXZByName(const std::string& name) = 0;                 // the same for a single resource
  virtual void StartXZByName(const std::string& name, CallbackXz callback) = 0;
  virtual void StartXZModuleInBack(const std::string& type, std::function<void(bool success)> callback = {},
                                   bool report = true) = 0;
  virtual BindableProperty<bool>& CanClearRecord() = 0;  // opening another panel clears the record of downloads
  // The record of what was asked for; only the last one opens by itself.
  virtual void RecordXZByType(const std::string& type) = 0;
  virtual bool GetIsLastXZByType(const std::string& type) const = 0;
  virtual void ClearRecord() = 0;
  // Shown over a part of the lobby. `last`: nothing else was asked for since.
  using Finished = std::function<void(bool success, bool last)>;
  virtual void StartXZModule(const std::string& type, const UILobbyXZThemeData& data, Finished callback) = 0;
  virtual void StartXZTheme(const std::string& type, const UILobbyXZThemeData& data, Finished callback) = 0;
  // Shown on the loading screen of a machine, below `parent`.
  virtual void StartXZFeatureTheme(const std::string& type, Node& parent, Finished callback) = 0;
  virtual int GetXZModuleNum() const = 0;  // that were asked for and still run
  virtual void RemoveHotByType(const std::string& type) = 0;
  virtual void ReportClickUnFinish(const std::string& type) = 0;  // wanted before it was there
  virtual void ReportLevelUpUnFinish(const std::string& type) = 0;

 protected:
  ~IXZSystem() = default;
};

// --- What its panels are opened with ---

struct UIForceXZTipData : UIPanelData {
  std::function<void()> closeBack;
};
// Fetches a machine that a feature leads to.
struct UILoadingFeatureTableData : UIPanelData {
  int sceneID = 0;
  std::string imgUrl;                    // what is seen meanwhile
  std::function<void()> LoadFinishBack;  // the machine is there
};

// --- What stands in while the feature is not there: answers that let the others run ---

class NullXZSystem : public AbstractSystem, public IXZSystem {
  void OnInit() override {}
  std::vector<std::string> MapReports() const override { return {}; }
  bool GetIsUpd(const std::string&) const override { return false; }
  void ReportCustomData(const std::string&, int, const std::string&) override {}
  bool CheckXZByType(const std::string&) override { return false; }
  void StartXZByType(const std::string&, CallbackXz callback) override { Finish(callback); }
  std::int32_t ReplaceCheckXZByType(const std::string&) override { return 0; }
  bool CheckXZByName(const std::string&) override { return false; }
  void StartXZByName(const std::string&, CallbackXz callback) override { Finish(callback); }
  static void Finish(const CallbackXz& callback) {
    if (callback) callback(xzStaue::finish, 0, "0", "0", "0");
  }
  void RecordXZByType(const std::string&) override {}
  bool GetIsLastXZByType(const std::string&) const override { return true; }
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
