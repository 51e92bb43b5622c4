#pragma once
// The lists of shipped, downloaded and offered files. Also downloads files that are missing.

#include <cstdint>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/singleton.h"
#include "engine/task.h"
#include "resources/ab_fsm.h"
#include "resources/asset_manager.h"
#include "startup/resource_list.h"

class LuaABGx : public TSingleton<LuaABGx> {
 public:
  using Names = std::vector<std::string>;

  FileItems mStreamingVersion, mPersistentVersion;  // the lists of shipped and of downloaded files
  std::optional<FileItems> mServerVersion;  // the list of files that the server offers; none if it hasn't been read yet

  Task<> Initialize();  // reads all three lists
  static void EndFileDownload() { ABFSM::Instance().SetStatue(ABFSM::ABUpdateState::load); }

  // --- isXz...: true if files have to be downloaded. isExit...: true if files are on the device. ---
  bool isXzToType(const std::string& type) const;
  bool isExitToType(const std::string& type) const;
  bool IsXzToName(const std::string& name) const;
  bool isExitToName(const std::string& name) const;
  std::int32_t ReplaceCheckCallBack(const std::string& type) const;
  std::int64_t GetNameXzSize(const std::string& name) const;

  // --- Downloads. CallbackXz (asset_manager.h) lists the possible results. ---
  void StartModuleXz(const std::string& type, CallbackXz callback);
  void StartNameXz(const std::string& name, CallbackXz callback);
  void StartNameListXz(const Names& nameList, CallbackXz callback, const std::string& moduleName);

  void RemoveModuleRes(const std::string& type);
  void RemoveModuleResToTxt(const std::string& type, const std::string& fileTxtPath);
  void RemoveNameRes(const std::string& name);

  // Downloads of files with at least this size, in bytes, are reported.
  static constexpr std::int64_t needReportSize = 10 << 20;
  static constexpr std::int64_t timeOutTIme = 30;  // in seconds; downloads that take longer are reported

 private:
  friend TSingleton;
  LuaABGx() = default;

  Task<> ReadServerList();
  static FileItems GetTypeTDictionary(const FileItems& list, const std::string& type);
  // Returns why a file has to be downloaded, or an empty text if the right file is on the device.
  std::string WhyMissing(const FileItem& offered) const;
  // A file in the server's list. If the list doesn't have it, logs an error and returns null.
  const FileItem* ServerItem(const std::string& name) const;

  struct Request;
  using RequestRef = std::shared_ptr<Request>;
  RequestRef FindModule(const std::string& type) const;
  bool IsDownloading(const std::string& name) const;
  void StartFiles(const RequestRef& request, const std::vector<FileItem>& files);
  void StartArchive(const RequestRef& request, const FileItem& archive, std::vector<FileItem> members);
  void Begin(const RequestRef& request);
  static Task<> Transfer(RequestRef request);
  Task<> FetchArchive(RequestRef request, std::vector<FileItem> members);
  Task<bool> Unpack(RequestRef request, std::string path, std::vector<FileItem> members);
  void OnFileDone(FileItem file, bool isArchive, const std::string& path);
  void End(const RequestRef& request, xzStaue state, std::int32_t ret);
  bool Install(const std::string& from, const FileItem& item);
  bool WriteToPersistent() const;

  std::vector<RequestRef> requests_;      // requests in progress
  std::set<std::string> startedModules_;  // modules whose download has been started since the program's start
  // For each download that was requested: the names of its resources. If a download fails, its names are removed.
  std::set<std::set<std::string>> askedNames_;
};
