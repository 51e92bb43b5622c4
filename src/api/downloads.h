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
