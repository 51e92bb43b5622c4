#pragma once
// The lists of shipped, downloaded and offered files, and the downloads of missing ones. All files in the list of
// downloads are complete, even if the program is killed.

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

  FileItems mStreamingVersion, mPersistentVersion;  // shipped, downloaded
  std::optional<FileItems> mServerVersion;          // none: not read yet

  Task<> Initialize();  // reads the lists
  static void EndFileDownload() { ABFSM::Instance().SetStatue(ABFSM::ABUpdateState::load); }

  // --- isXz...: true if the module or file has to be downloaded; isExit...: true if it is on the device ---
  bool isXzToType(const std::string& type) const;
  bool isExitToType(const std::string& type) const;
  bool IsXzToName(const std::string& name) const;
  bool isExitToName(const std::string& name) const;
  std::int32_t ReplaceCheckCallBack(const std::string& type) const;
  std::int64_t GetNameXzSize(const std::string& name) const;

  // --- Downloads: see CallbackXz ---
  void StartModuleXz(const std::string& type, CallbackXz callback);
  void StartNameXz(const std::string& name, CallbackXz callback);
  void StartNameListXz(const Names& nameList, CallbackXz callback, const std::string& moduleName);

  void RemoveModuleRes(const std::string& type);
  void RemoveModuleResToTxt(const std::string& type, const std::string& fileTxtPath);
  void RemoveNameRes(const std::string& name);

  static constexpr std::int64_t needReportSize = 10 << 20;  // files from this size on are reported
  static constexpr std::int64_t timeOutTIme = 30;           // seconds; downloads that take longer are reported

 private:
  friend TSingleton;
  LuaABGx() = default;

  Task<> ReadServerList();
  static FileItems GetTypeTDictionary(const FileItems& list, const std::string& type);
  std::string WhyMissing(const FileItem& offered) const;  // why a file has to be downloaded; empty: it is on the device
  // the file in the server's list; none, with an error line: the list doesn't have it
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

  std::vector<RequestRef> requests_;            // in progress
  std::set<std::string> startedModules_;        // since the program's start
  std::set<std::set<std::string>> askedNames_;  // lists of names requested before, except failed ones
};
