#include "app/downloads/xz_system.h"

#include "api/connection.h"
#include "api/remote_config.h"
#include "api/report.h"
#include "base/reflection/type_info.h"
#include "engine/log.h"
#include "framework/res_loader.h"
#include "startup/base_game_plat.h"
#include "startup/base_vexo_game_plat.h"
#include "startup/sdk/game_sdk.h"
#include "ui/delay_manager.h"

using namespace Define::C_Report;

namespace {

enum ReportState { kProgress = 1, kFinished = 2, kFailed = 7 };

std::int32_t Game() { return BaseVexoGamePlat::GetInstance().GameId; }

template <class Tip>
Ref<Tip> PlaceTip(const std::string& name, Node& parent) {
  const Ref<Tip> tip = ResLoader::Allocate(parent)->Instantiate<Tip>(name, &parent);
  if (tip) tip->node->name = name;
  return tip;
}

}  // namespace

bool XZSystem::CheckXZByType(const std::string& type) {
  constexpr std::size_t kMachineTypeLength = 5;  // machines have types such as "10017"
  const bool needs = AssetManager::Instance().ModuleCheckXz(Game(), type);
  if (type.size() == kMachineTypeLength && GetModel<IQHModel>()->GetShowTS()) return false;
  LogInfo("CheckXZByType:" + type + ", isNeedXZ : " + TextOf(needs));
  return needs;
}

std::int32_t XZSystem::ReplaceCheckXZByType(const std::string& type) {
  return AssetManager::Instance().ReplaceCheckCallBack(Game(), type);
}

bool XZSystem::CheckXZByName(const std::string& name) { return AssetManager::Instance().NameCheckXz(Game(), name); }

void XZSystem::RemoveHotByType(const std::string& type) {
  LogInfo("RemoveHotByType:" + type);
  AssetManager::Instance().RemoveModuleRes(Game(), type);
  _mapReports.erase(type);
}

// --- Downloads ---

void XZSystem::Start(const std::string& type, Download& download) {
  if (std::exchange(download.isRunning, true)) return;
  LogInfo("StartXZByType:" + type);
  if (GetModel<IQHModel>()->GetShowTS()) return OnCallbackXz(type, xzStaue::xzFail, -1, "0", "0", "0");
  AssetManager::Instance().StartModuleXz(
      Game(), type,
      [=, self = Ref(this)](xzStaue state, std::int32_t ret, const std::string& curSize, const std::string& allSize,
                            const std::string& processSize) {
        if (self) self->OnCallbackXz(type, state, ret, curSize, allSize, processSize);
      });
}

void XZSystem::StartXZByType(const std::string& type, CallbackXz callback) {
  Download& download = downloads_[type];
  download.callback = std::move(callback);
  Start(type, download);
}

void XZSystem::StartXZByName(const std::string& name, CallbackXz callback) {
  if (!GetModel<IQHModel>()->GetShowTS())
    return AssetManager::Instance().StartNameXz(Game(), name, std::move(callback));
  if (callback) callback(xzStaue::xzFail, -1, "0", "0", "0");
}

void XZSystem::OnCallbackXz(const std::string& type, xzStaue state, std::int32_t ret, const std::string& curSize,
                            const std::string& allSize, const std::string& processSize) {
  const auto found = downloads_.find(type);
  if (found == downloads_.end()) return;
  const bool success = state == xzStaue::finish, hasEnded = success || state == xzStaue::xzFail;
  // A copy, as the callbacks below may start a new download of the same module.
  const Download download = found->second;
  if (hasEnded) downloads_.erase(found);
  const char* const request = download.isModule      ? "StartXZModule"
                              : download.isForPlayer ? "StartXZTheme"
                                                     : "StartXZModuleInBack";
  if (state != xzStaue::process)
    LogInfo(FormatText("{0}: gameType = {1},type = {2},ret = {3}", request, type, ValueName(state), ret));
  if (state == xzStaue::process && download.isReported) ReportCustomData(type, kProgress, allSize);
  if (hasEnded) {
    if (download.isForPlayer) SendEvent(XZFinishEvent{success, type});
    if (download.isReported) ReportCustomData(type, success ? kFinished : kFailed, allSize);
    for (const auto& waiter : download.waiters) waiter(success);
  }
  if (download.callback) download.callback(state, ret, curSize, allSize, processSize);
  for (const Ref<XZTip>& tip : download.tips)
    if (tip) tip->OnCallbackXz(state, curSize, allSize, processSize);
}

void XZSystem::StartWithTip(const std::string& type, const Ref<XZTip>& tip) {
  Download& download = downloads_[type];
  download.isForPlayer = download.isReported = true;
  download.tips.push_back(tip);
  Start(type, download);
}

void XZSystem::StartXZModuleInBack(const std::string& type, std::function<void(bool success)> callback, bool report) {
  Download& download = downloads_[type];
  download.isReported = download.isReported || report;
  if (callback) download.waiters.push_back(std::move(callback));
  Start(type, download);
}

void XZSystem::StartXZModule(const std::string& type, const UILobbyXZThemeData& data, Finished callback) {
  if (!data.parent || data.parent->Find("UILobbyXZTip")) return;
  const Ref<UILobbyXZTip> tip = PlaceTip<UILobbyXZTip>("UILobbyXZTip", *data.parent);
  if (!tip) return;
  tip->InitData({.sprite = data.sprite, .holeType = data.holeType});
  tip->calback = [callback = std::move(callback)](bool success) {
    if (callback) callback(success, true);
  };
  downloads_[type].isModule = true;
  StartWithTip(type, tip);
}

int XZSystem::GetXZModuleNum() const {
  return int(std::ranges::count_if(downloads_, [](const auto& entry) { return entry.second.isModule; }));
}

// --- Machines ---

void XZSystem::RecordXZByType(const std::string& type) {
  std::erase(_listThemeXZ, type);
  _listThemeXZ.push_back(type);
}

bool XZSystem::GetIsLastXZByType(const std::string& type) const {
  return !_listThemeXZ.empty() && _listThemeXZ.back() == type;
}

// Starts a download, and shows the progress on `tip`. Waits a frame first, because a panel that opens now clears the
// list of downloads.
void XZSystem::StartMachine(const std::string& type, const Ref<XZTip>& tip, Finished callback) {
  if (!tip) return;
  tip->calback = [=, self = Ref(this), callback = std::move(callback)](bool success) {
    const bool last = self && self->GetIsLastXZByType(type);
    if (last && success) self->ClearRecord();
    if (callback) callback(success, last);
  };
  DelayManager::WaitNextFrame([=, self = Ref(this)] {
    if (!self) return;
    self->RecordXZByType(type);
    self->StartWithTip(type, tip);
  });
}

void XZSystem::StartXZTheme(const std::string& type, const UILobbyXZThemeData& data, Finished callback) {
  if (!data.parent) return;
  if (data.parent->Find("UILobbyXZTip")) return RecordXZByType(type);
  const Ref<UILobbyXZTip> tip = PlaceTip<UILobbyXZTip>("UILobbyXZTip", *data.parent);
  if (tip) tip->InitData({.sprite = data.sprite, .holeType = data.holeType, .isBigUI = data.isBigUI});
  StartMachine(type, tip, std::move(callback));
}

void XZSystem::StartXZFeatureTheme(const std::string& type, Node& parent, Finished callback) {
  StartMachine(type, PlaceTip<UILobbyFeatureThemeXZTip>("UILobbyFeatureThemeXZTip", parent), std::move(callback));
}

// --- Reports ---

std::vector<std::string> XZSystem::MapReports() const {
  std::vector<std::string> types;
  for (const auto& [type, states] : _mapReports) types.push_back(type);
  return types;
}

bool XZSystem::GetIsUpd(const std::string& type) const {
  const auto found = _mapReports.find(type);
  return found != _mapReports.end() && found->second.contains(kProgress) && !found->second.contains(kFinished);
}

std::string XZSystem::GetSize(const std::string& type) const {
  const auto found = _mapReports.find(type);
  if (found == _mapReports.end() || !found->second.contains(kProgress)) return "0";
  return found->second.at(kProgress);
}

void XZSystem::ReportCustomData(const std::string& type, int state, const std::string& text) {
  const bool once = state == kProgress || state == kFinished || state == kFailed;
  std::map<int, std::string>& reports = _mapReports[type];
  if (once && reports.contains(state)) return;
  reports[state] = text;
  const std::string size = GetSize(type), version = GameSDK::GamePlat().GameVersion();
  LogInfo(FormatText("CustomSearchUp 0:{0},state ={1},size = {2}", type, state, size));
  GetSystem<IReportSystem>()->SendCustomEvent(
      "CustomSearchUp", FormatText("{0}-{0}-orvikDiffType-{1}-{2}-{3}", version, size, state, type), 0);
}

void XZSystem::ReportClickUnFinish(const std::string& type) {
  const std::string name = type + "-" + GetSize(type);
  GetSystem<IReportSystem>()->ReportClickAction({.Module = ClickAction::XZingClick.Module, .Name = name});
}
void XZSystem::ReportLevelUpUnFinish(const std::string& type) {
  const std::string name = type + "-" + GetSize(type);
  GetSystem<IReportSystem>()->ReportClickAction({.Module = ClickAction::XZingLeveUp.Module, .Name = name});
}
