#pragma once
// The game's downloadable resources. A module is a set of files that belong together, such as those of a machine or of
// a feature in the lobby. A file has to be downloaded if it is in the server's list, but not on the device.
//
//   AssetManager& assets = AssetManager::Instance();
//   if (assets.ModuleCheckXz(gameId, "10001")) assets.StartModuleXz(gameId, "10001", callback);

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "base/reflection/members.h"
#include "base/singleton.h"
#include "engine/task.h"
#include "startup/resource_list.h"

namespace Tavo::Framework::AssetManager {

enum class xzStaue : std::int32_t { start, process, unzipprocess, finish, xzLoading, xzFail };
EnumNames<xzStaue::start, xzStaue::process, xzStaue::unzipprocess, xzStaue::finish, xzStaue::xzLoading, xzStaue::xzFail>
    NamesOf(xzStaue);

// Callback of a download, on the main thread. It is called with `start`, then with the progress, and at the end once
// with `finish` or `xzFail`. If there is nothing to download, `xzFail` may come at once. `ret` is 1, or the reason for
// the failure:
//   -1 this file is being downloaded already     -4 the archive can't be unpacked
//   -2 the server doesn't have the file          -5 the same names were requested before
//   -3 nothing is left to download               -6 a file can't be downloaded
// `curSize` and `allSize` are in megabytes, with two decimals. `processSize` is the finished part, from 0 to 1.
using CallbackXz = std::function<void(xzStaue type, std::int32_t ret, const std::string& curSize,
                                      const std::string& allSize, const std::string& processSize)>;

// The interface for managers of downloadable resources. By default, nothing has to be downloaded.
class IAssetManager {
 public:
  using Names = std::vector<std::string>;

  virtual ~IAssetManager() = default;
  virtual Task<> SearchUp(std::int32_t) { co_return; }  // reads the lists of shipped, downloaded and offered files
  virtual void SkipGameHot(std::int32_t) {}

  // True if the module has files that have to be downloaded.
  virtual bool ModuleCheckXz(std::int32_t, const std::string&) { return false; }
  // True if at least one of the module's files is on the device.
  virtual bool ModuleCheckExit(std::int32_t, const std::string&) { return false; }
  // Downloads a module. If the module is being downloaded already, only replaces the callback.
  virtual void StartModuleXz(std::int32_t, const std::string&, CallbackXz) {}
  virtual void RemoveModuleRes(std::int32_t, const std::string&) {}
  // Deletes a module's files. They are listed in a text file, whose path is the last argument.
  virtual void RemoveModuleResToTxt(std::int32_t, const std::string&, const std::string&) {}

  virtual bool NameCheckXz(std::int32_t, const std::string&) { return false; }
  virtual bool NameCheckExit(std::int32_t, const std::string&) { return false; }
  virtual void StartNameXz(std::int32_t, const std::string&, CallbackXz) {}
  virtual void StartNameListXz(std::int32_t, const Names&, CallbackXz, const std::string&) {}
  // Returns the file's size in bytes, or -1 if the server has no such file.
  virtual std::int64_t GetNameXzSize(std::int32_t, const std::string&) { return -1; }
  virtual void RemoveNameRes(std::int32_t, const std::string&) {}

  // Returns a module's state:
  // - 2: its download has been started since the program's start
  // - 1: it has files to download
  // - 0: neither
  virtual std::int32_t ReplaceCheckCallBack(std::int32_t, const std::string&) { return 0; }
  // Returns the server's list of files, which tells what to download, or null if the list hasn't been read yet.
  virtual const FileItems* GetServerVersion(std::int32_t) { return nullptr; }
};

// Passes each call on to the IAssetManager that was added for the game's ID, or else to the default one.
class AssetManager : public TSingleton<AssetManager> {
 public:
  using Id = std::int32_t;
  using Text = const std::string&;
  static constexpr Id default_ = -1;

  // Functions that add a manager do nothing if the game has one already.
  void AddDefaultHotMgr(IAssetManager& assetMgr) { AddHotMgr(default_, assetMgr); }
  void AddHotMgr(Id gameId, IAssetManager& assetMgr) { assetMgrs.try_emplace(gameId, &assetMgr); }
  void RemoveDefaultHotMgr() { RemoveHotMgr(default_); }
  void RemoveHotMgr(Id gameId) { assetMgrs.erase(gameId); }

  Task<> ChechUpdate(Id gameId);  // reads the lists of files, which tell what has to be downloaded
  void SkipGameHot(Id gameId) { Of(gameId).SkipGameHot(gameId); }

  bool ModuleCheckXz(Id gameId, Text type) { return Of(gameId).ModuleCheckXz(gameId, type); }
  bool ModuleCheckExit(Id gameId, Text type) { return Of(gameId).ModuleCheckExit(gameId, type); }
  void StartModuleXz(Id gameId, Text type, CallbackXz call) { Of(gameId).StartModuleXz(gameId, type, std::move(call)); }
  void RemoveModuleRes(Id gameId, Text type) { Of(gameId).RemoveModuleRes(gameId, type); }
  void RemoveModuleResToTxt(Id gameId, Text type, Text fileTxtPath) {
    Of(gameId).RemoveModuleResToTxt(gameId, type, fileTxtPath);
  }

  bool NameCheckXz(Id gameId, Text name) { return Of(gameId).NameCheckXz(gameId, name); }
  bool NameCheckExit(Id gameId, Text name) { return Of(gameId).NameCheckExit(gameId, name); }
  void StartNameXz(Id gameId, Text name, CallbackXz call) { Of(gameId).StartNameXz(gameId, name, std::move(call)); }
  void StartNameListXz(Id gameId, const IAssetManager::Names& nameList, CallbackXz call, Text moduleName) {
    Of(gameId).StartNameListXz(gameId, nameList, std::move(call), moduleName);
  }
  std::int64_t GetNameXzSize(Id gameId, Text name) { return Of(gameId).GetNameXzSize(gameId, name); }
  void RemoveNameRes(Id gameId, Text name) { Of(gameId).RemoveNameRes(gameId, name); }

  std::int32_t ReplaceCheckCallBack(Id gameId, Text type) { return Of(gameId).ReplaceCheckCallBack(gameId, type); }
  const FileItems* GetServerVersion(Id gameId) { return Of(gameId).GetServerVersion(gameId); }

 private:
  friend TSingleton;
  AssetManager() = default;
  IAssetManager& Of(Id gameId);

  std::map<Id, IAssetManager*> assetMgrs;
  IAssetManager none_;
};

}  // namespace Tavo::Framework::AssetManager
using Tavo::Framework::AssetManager::AssetManager;
using Tavo::Framework::AssetManager::CallbackXz;
using Tavo::Framework::AssetManager::IAssetManager;
using Tavo::Framework::AssetManager::xzStaue;
