#pragma once
// Downloads of machines and feature modules.

#include "engine/assets.h"
#include "engine/node.h"
#include "framework/architecture.h"
#include "framework/ui_panel.h"
#include "resources/asset_manager.h"

// The tile or button in the lobby on which a download shows its progress.
struct UILobbyXZThemeData {
  AssetRef<Sprite> sprite;  // the picture of that tile or button
  int holeType = 0;  // what the progress covers; 0: a machine's tile, 1: a machine on the quest's map, 2: a button
  Ref<Node> parent;
  bool isBigUI = false;
};

struct IXZSystem {
  // names of the modules whose downloads were reported to analytics since the app's start
  virtual std::vector<std::string> MapReports() const = 0;
  virtual bool GetIsUpd(const std::string& type) const = 0;  // true while the module is being downloaded
  virtual void ReportCustomData(const std::string& type, int state, const std::string& text) = 0;
  virtual bool CheckXZByType(const std::string& type) = 0;  // true if the module isn't downloaded yet
  virtual void StartXZByType(const std::string& type, CallbackXz callback) = 0;
  // returns 0: downloaded, 1: not downloaded, 2: the download has started
  virtual std::int32_t ReplaceCheckXZByType(const std::string& type) = 0;
  virtual bool CheckXZByName(const std::string& name) = 0;  // true if that resource isn't downloaded yet
  virtual void StartXZByName(const std::string& name, CallbackXz callback) = 0;
  virtual void StartXZModuleInBack(const std::string& type, std::function<void(bool success)> callback = {},
                                   bool report = true) = 0;
  // True if opening a page calls ClearRecord. A feature that is still downloading then doesn't open by itself.
  virtual bool CanClearRecord() const = 0;
  virtual void CanClearRecord(bool can) = 0;
  // Notes which download the player has started. Only the last one opens its feature when it is done.
  virtual void RecordXZByType(const std::string& type) = 0;
  virtual bool GetIsLastXZByType(const std::string& type) const = 0;
  virtual void ClearRecord() = 0;
  // Download a module or a machine, and show the progress in the lobby. `last` is true if the player has started no
  // other download since then.
  using Finished = std::function<void(bool success, bool last)>;
  virtual void StartXZModule(const std::string& type, const UILobbyXZThemeData& data, Finished callback) = 0;
  virtual void StartXZTheme(const std::string& type, const UILobbyXZThemeData& data, Finished callback) = 0;
  // Downloads a machine, and shows the progress on its loading screen (`parent`).
  virtual void StartXZFeatureTheme(const std::string& type, Node& parent, Finished callback) = 0;
  virtual int GetXZModuleNum() const = 0;  // number of running downloads that the player has started
  virtual void RemoveHotByType(const std::string& type) = 0;
  // reports that the player has pressed something whose module isn't downloaded yet
  virtual void ReportClickUnFinish(const std::string& type) = 0;
  virtual void ReportLevelUpUnFinish(const std::string& type) = 0;

 protected:
  ~IXZSystem() = default;
};

// --- Panel data ---

// The loading screen during the download of a feature's own machine, which isn't in the lobby.
struct UILoadingFeatureTableData : UIPanelData {
  int sceneID = 0;
  std::string imgUrl;                    // picture shown during the download
  std::function<void()> LoadFinishBack;  // called when the machine is ready
};
