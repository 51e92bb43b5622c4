#pragma once

#include <map>

#include "api/downloads.h"
#include "app/downloads/xz_tips.h"
#include "framework/architecture.h"

// Downloads modules. If the player has pressed several machines, only the last one opens after its download.
class XZSystem : public AbstractSystem, public IXZSystem {
 public:
  std::vector<std::string> MapReports() const override;
  bool GetIsUpd(const std::string& type) const override;
  void ReportCustomData(const std::string& type, int state, const std::string& text) override;
  bool CheckXZByType(const std::string& type) override;
  void StartXZByType(const std::string& type, CallbackXz callback) override;
  std::int32_t ReplaceCheckXZByType(const std::string& type) override;
  bool CheckXZByName(const std::string& name) override;
  void StartXZByName(const std::string& name, CallbackXz callback) override;
  void StartXZModuleInBack(const std::string& type, std::function<void(bool success)> callback, bool report) override;
  bool CanClearRecord() const override { return canClearRecord_; }
  void CanClearRecord(bool can) override { canClearRecord_ = can; }
  void RecordXZByType(const std::string& type) override;
  bool GetIsLastXZByType(const std::string& type) const override;
  void ClearRecord() override { _listThemeXZ.clear(); }
  void StartXZModule(const std::string& type, const UILobbyXZThemeData& data, Finished callback) override;
  void StartXZTheme(const std::string& type, const UILobbyXZThemeData& data, Finished callback) override;
  void StartXZFeatureTheme(const std::string& type, Node& parent, Finished callback) override;
  int GetXZModuleNum() const override;
  void RemoveHotByType(const std::string& type) override;
  void ReportClickUnFinish(const std::string& type) override;
  void ReportLevelUpUnFinish(const std::string& type) override;

 private:
  // A running download. If the same module is requested again, the request is added to this download.
  struct Download {
    bool isRunning = false;
    bool isModule = false;     // true: the player has opened a feature (not a machine) that needs this download
    bool isForPlayer = false;  // true: the player sees the progress of this download
    bool isReported = false;
    std::vector<Ref<XZTip>> tips;
    CallbackXz callback;  // the callback of the latest request
    std::vector<std::function<void(bool success)>> waiters;
  };

  void OnInit() override {}
  void Start(const std::string& type, Download& download);
  void OnCallbackXz(const std::string& type, xzStaue state, std::int32_t ret, const std::string& curSize,
                    const std::string& allSize, const std::string& processSize);
  void StartWithTip(const std::string& type, const Ref<XZTip>& tip);
  void StartMachine(const std::string& type, const Ref<XZTip>& tip, Finished callback);
  std::string GetSize(const std::string& type) const;

  std::map<std::string, Download> downloads_;
  std::vector<std::string> _listThemeXZ;  // machines that the player has pressed, in this order
  // Download sizes that were reported, by module and by state of the download.
  std::map<std::string, std::map<int, std::string>> _mapReports;
  BindableProperty<bool> canClearRecord_;
};
