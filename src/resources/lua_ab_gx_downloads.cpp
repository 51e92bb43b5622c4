#include <filesystem>

#include "base/debuger.h"
#include "base/files/zip_helper.h"
#include "base/main_thread.h"
#include "base/texts.h"
#include "base/util.h"
#include "base/web_assists.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "resources/ab_platform.h"
#include "resources/ab_util.h"
#include "resources/file_downloader.h"
#include "resources/lua_ab_gx.h"
#include "startup/base_config_manager.h"
#include "startup/report.h"

using Tavo::Framework::FileDownloader::CheckFileCorrect;

namespace {

constexpr double kPoll = 0.5;  // seconds between two checks of the downloads' progress
constexpr std::int32_t kParallel = 5;
// An archive may also contain files that aren't in the list. This is the limit for their total size, in bytes.
constexpr std::int64_t kMaxUnlistedSize = 16 << 20;
constexpr const char* kArchiveSuffix = "_zip";  // the type of a module's archive is the module's name with this ending

enum Result {
  kDone = 1,
  kAlreadyDownloading = -1,
  kNotOffered = -2,
  kNothingToDownload = -3,
  kNotUnpacked = -4,
  kAskedBefore = -5,
  kNotDownloaded = -6
};

std::int64_t Now() { return SDK::Timer::GetTimeStamp(false); }
std::string Megabytes(double bytes) { return FixedText(bytes / 1024 / 1024, 2); }
std::string TemporaryPath(const std::string& name) {
  return ABPlatform::Instance().GetPersistentTmpFile_CurPlatformToVersion(name);
}

// Calls `callback`. Takes a copy, because the call itself may replace the original. Exceptions are logged, so that the
// downloads continue.
void Notify(CallbackXz callback, xzStaue type, std::int32_t ret, const std::string& curSize = "0",
            const std::string& allSize = "0", const std::string& processSize = "0") {
  if (callback) Guarded("download's callback", [&] { callback(type, ret, curSize, allSize, processSize); });
}

void ReportSize(const DownloadInfo& info) {
  Common::ChildThreadCall(
      [name = info.name, took = Now() - info.startTIme] { Report::SendCustomEvent("XzCompelled-Size", name, took); });
}

// Removes a module and its archive from the list. Returns the names of the module's files, without the archive.
std::vector<std::string> TakeModule(FileItems& list, const std::string& type) {
  std::vector<std::string> files, all;
  for (const auto& [name, item] : list) {
    if (item.Type == type) files.push_back(name);
    if (item.Type == type || item.Type == type + kArchiveSuffix) all.push_back(name);
  }
  for (const std::string& name : all) list.Remove(name);
  return files;
}

void DeleteDownloads(const std::vector<std::string>& names) {
  for (const std::string& name : names) FileUtil::DeleteFile(ABUtil::GetPersistentDir() + name);
}

}  // namespace

// A request for downloads. It exists until its callback has been called for the last time.
struct LuaABGx::Request {
  CallbackXz callback;
  std::optional<std::string> module;  // the requested module; none if single files were requested
  std::string reportName;
  std::set<std::string> names = {};  // names of all requested files

  struct File {
    FileItem item;
    bool isOwn;  // false: an earlier request is downloading this file already
  };
  std::vector<File> files = {};
  bool isArchive = false;
  std::shared_ptr<DownloadAsyncOperation> operation = nullptr;  // downloads the files whose `isOwn` is true
  double allSize = 0, ownSize = 0;
  double shown = 0;  // last reported progress, from 0 to 1
  std::int64_t began = Now();

  void Add(const FileItem& item, bool isOwn) {
    files.push_back({item, isOwn});
    files.back().item.result = 0;
    allSize += double(item.Size);
    if (isOwn) ownSize += double(item.Size);
  }
  bool HasOwn() const { return std::ranges::any_of(files, &File::isOwn); }
  bool Has(std::int32_t result) const {
    return std::ranges::any_of(files, [=](const File& file) { return file.item.result == result; });
  }

  void ReportProgress() {
    double done = ownSize > 0 ? operation->progress() * ownSize : 0;
    for (const File& file : files)
      if (!file.isOwn && file.item.result == 1) done += double(file.item.Size);
    if (allSize > 0) shown = std::max(shown, std::min(1.0, done / allSize));
    Notify(callback, xzStaue::process, kDone, Megabytes(shown * allSize), Megabytes(allSize), TextOf(float(shown)));
  }
};

// --- Requests ---

LuaABGx::RequestRef LuaABGx::FindModule(const std::string& type) const {
  const auto found =
      std::ranges::find_if(requests_, [&](const RequestRef& request) { return request->module == type; });
  return found == requests_.end() ? nullptr : *found;
}

bool LuaABGx::IsDownloading(const std::string& name) const {
  const auto loads = [&](const Request::File& file) {
    return file.isOwn && file.item.result == 0 && file.item.Name == name;
  };
  return std::ranges::any_of(requests_,
                             [&](const RequestRef& request) { return std::ranges::any_of(request->files, loads); });
}

void LuaABGx::StartModuleXz(const std::string& type, CallbackXz callback) {
  if (const RequestRef running = FindModule(type)) {
    Debuger::Log("已经在更新了，请不要重复点击");
    running->callback = std::move(callback);
    return;
  }
  if (!mServerVersion) return Notify(callback, xzStaue::xzFail, kNotOffered);
  const FileItems offered = GetTypeTDictionary(*mServerVersion, type);
  const FileItems archives = GetTypeTDictionary(*mServerVersion, type + kArchiveSuffix);
  std::vector<FileItem> missing;
  for (const auto& [name, item] : offered)
    if (!WhyMissing(item).empty()) missing.push_back(item);

  const auto request = std::make_shared<Request>(Request{std::move(callback), type, type});
  if (missing.size() == offered.Size() && archives.Size() == 1)
    StartArchive(request, archives.begin()->second, std::move(missing));
  else
    StartFiles(request, missing);
}

void LuaABGx::StartNameXz(const std::string& name, CallbackXz callback) {
  if (IsDownloading(name)) return Notify(callback, xzStaue::xzLoading, kAlreadyDownloading);
  const FileItem* item = ServerItem(name);
  if (!item) return Notify(callback, xzStaue::xzFail, kNotOffered);
  std::vector<FileItem> files;
  if (IsXzToName(name)) files.push_back(*item);
  StartFiles(std::make_shared<Request>(Request{std::move(callback), {}, name}), files);
}

void LuaABGx::StartNameListXz(const Names& nameList, CallbackXz callback, const std::string& moduleName) {
  const std::set<std::string> names(nameList.begin(), nameList.end());
  if (BaseConfigManager::Instance().RgType != 2 && askedNames_.contains(names))
    return Notify(callback, xzStaue::xzFail, kAskedBefore);
  if (!mServerVersion) {
    LogError("mServerVersion is not exist");
    return Notify(callback, xzStaue::xzFail, kNotOffered);
  }
  askedNames_.insert(names);
  std::vector<FileItem> files;
  std::set<std::string> seen;
  for (const std::string& name : nameList)
    if (seen.insert(name).second && mServerVersion->Contains(name) && IsXzToName(name))
      files.push_back(*mServerVersion->Find(name));
  std::ranges::reverse(files);
  StartFiles(std::make_shared<Request>(Request{std::move(callback), {}, moduleName, names}), files);
}

void LuaABGx::StartFiles(const RequestRef& request, const std::vector<FileItem>& files) {
  for (const FileItem& item : files) request->Add(item, !IsDownloading(item.Name));
  const bool mayHaveNone = !request->module && BaseConfigManager::Instance().RgType == 2;
  if (!request->HasOwn() && !mayHaveNone) return End(request, xzStaue::xzFail, kNothingToDownload);
  Begin(request);
  if (files.empty()) {
    LogInfo("无需下载");
    End(request, xzStaue::finish, kDone);
  } else if (!request->HasOwn()) {
    LogInfo("所有的资源都已经在下了");
  } else {
    Transfer(request).Detach();
  }
}

void LuaABGx::StartArchive(const RequestRef& request, const FileItem& archive, std::vector<FileItem> members) {
  request->Add(archive, true);
  request->isArchive = true;
  request->reportName = archive.Name;
  Begin(request);
  FetchArchive(request, std::move(members)).Detach();
}

void LuaABGx::Begin(const RequestRef& request) {
  requests_.push_back(request);
  if (request->module) startedModules_.insert(*request->module);
  std::vector<DownloadInfo> infos;
  for (const auto& [item, isOwn] : request->files) {
    if (!isOwn) continue;
    infos.push_back({.name = item.Name,
                     .url = ABPlatform::Instance().GetServerUrl_CurPlatform(item.Name),
                     .path = TemporaryPath(item.Name),
                     .totalSize = item.Size,
                     .MD5 = item.MD5,
                     .type = item.Type,
                     .fileCRC = item.CFR32,
                     .startTIme = Now()});
    infos.back().done_action = [this, file = item, isArchive = request->isArchive](DownloadInfo& info) mutable {
      if (info.totalSize >= needReportSize) ReportSize(info);
      file.result = info.result;
      OnFileDone(file, isArchive, info.path);
    };
  }
  request->operation = DownloadAsyncOperation::Start<OrvikWebRequestHandler>(std::move(infos), kParallel);
  Notify(request->callback, xzStaue::start, kDone);
}

// Waits until all downloads of the request have ended. Calls isDone regularly, because otherwise the downloads don't
// continue.
Task<> LuaABGx::Transfer(RequestRef request) {
  for (co_await Seconds(kPoll); !request->operation->isDone(); co_await Seconds(kPoll)) request->ReportProgress();
}

void LuaABGx::OnFileDone(FileItem file, bool isArchive, const std::string& path) {
  if (file.result == 1 && !isArchive && !Install(path, file)) file.result = -1;
  for (const RequestRef& request : std::vector(requests_)) {
    const auto wanted = std::ranges::find(request->files, file.Name, [](const auto& each) { return each.item.Name; });
    if (wanted == request->files.end()) continue;
    wanted->item.result = file.result;
    if (request->Has(0))
      request->ReportProgress();
    else if (!request->isArchive)
      request->Has(-1) ? End(request, xzStaue::xzFail, kNotDownloaded) : End(request, xzStaue::finish, kDone);
  }
}

void LuaABGx::End(const RequestRef& request, xzStaue state, std::int32_t ret) {
  std::erase(requests_, request);
  if (state == xzStaue::xzFail) askedNames_.erase(request->names);
  if (const std::int64_t took = Now() - request->began; took > timeOutTIme)
    Common::ChildThreadCall([name = request->reportName, took, count = std::int64_t(request->files.size())] {
      Report::SendCustomEventToNumber("XzCompelled-TimeOut", name, took, count);
    });
  Notify(request->callback, state, ret);
}

// --- Files ---

// Moves a finished file into the folder of downloads, then adds it to the list of downloads.
bool LuaABGx::Install(const std::string& from, const FileItem& item) {
  try {
    if (!FileUtil::MoveTo(from, ABUtil::GetPersistentDir() + item.Name)) return false;
  } catch (const IoError& failure) {
    LogError(failure.what());
    return false;
  }
  mPersistentVersion.Set(item.Name, item);
  WriteToPersistent();
  return true;
}

bool LuaABGx::WriteToPersistent() const {
  const std::string path = ABUtil::GetPersistentDir() + "files.txt";
  const bool written = ReplaceFile(path, ListText(mPersistentVersion));
  if (!written) LogError(path + " cannot be written");
  return written;
}

Task<> LuaABGx::FetchArchive(RequestRef request, std::vector<FileItem> members) {
  co_await Transfer(request);
  if (request->Has(-1)) {
    End(request, xzStaue::xzFail, kNotDownloaded);
    co_return;
  }
  const std::string path = TemporaryPath(request->files.front().item.Name);
  bool isWhole = false;
  try {
    isWhole = co_await Unpack(request, path, std::move(members));
  } catch (const std::exception& failure) {
    LogError(failure.what());
  }
  // Deletes the archive last. If the program is killed before, the archive needn't be downloaded again.
  FileUtil::DeleteFile(path);
  if (!isWhole) Notify(request->callback, xzStaue::unzipprocess, -1);
  isWhole ? End(request, xzStaue::finish, kDone) : End(request, xzStaue::xzFail, kNotUnpacked);
}

// Unpacks the archive into a separate folder. If all listed files are there and correct, moves them to the bundles.
Task<bool> LuaABGx::Unpack(RequestRef request, std::string path, std::vector<FileItem> members) {
  const std::string folder = path + ".unpacked/";
  FileUtil::DeleteDire(folder, FileUtil::Contents::Delete);
  std::int64_t atMost = kMaxUnlistedSize;
  for (const FileItem& item : members) atMost += item.Size;
  co_await ZipHelper::UnZipAsync(
      path, folder,
      [request](int finished, int total) {
        Notify(request->callback, xzStaue::unzipprocess, kDone, "0", "0",
               FixedText(total > 0 ? double(finished) / total : 1.0, 2));
      },
      {}, atMost);
  bool isWhole = true;
  for (const FileItem& item : members) {
    isWhole = isWhole && FileUtil::FileIsExit(folder + item.Name) && CheckFileCorrect(folder + item.Name, item.CFR32);
    // Deletes an incomplete download of this file, which isn't needed any more.
    if (!IsDownloading(item.Name)) FileUtil::DeleteFile(TemporaryPath(item.Name));
  }
  std::vector<std::string> files;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
    if (entry.is_regular_file()) files.push_back(entry.path().string().substr(folder.size()));
  for (const std::string& name : files)
    isWhole = isWhole && FileUtil::MoveTo(folder + name, ABUtil::GetPersistentDir() + name);
  FileUtil::DeleteDire(folder, FileUtil::Contents::Delete);
  if (!isWhole) co_return false;
  members.push_back(request->files.front().item);
  for (const FileItem& item : members) mPersistentVersion.Set(item.Name, item);
  co_return WriteToPersistent();
}

// Deletes a module. Removes its files from the list first, so that the list never contains a file that doesn't exist.
void LuaABGx::RemoveModuleRes(const std::string& type) {
  const std::size_t before = mPersistentVersion.Size();
  const std::vector<std::string> files = TakeModule(mPersistentVersion, type);
  if (mPersistentVersion.Size() < before && WriteToPersistent()) DeleteDownloads(files);
}

void LuaABGx::RemoveModuleResToTxt(const std::string& type, const std::string& fileTxtPath) {
  const std::string text = WWWAssist::LoadReadFile(fileTxtPath).value_or("");
  if (text.empty()) Debuger::LogWarning("文件不存在 " + fileTxtPath);
  FileItems list = ABExtractResource::ParseXZFilesToData(text);
  const std::vector<std::string> files = TakeModule(list, type);
  if (!files.empty() && ReplaceFile(fileTxtPath, ListText(list))) DeleteDownloads(files);
}

void LuaABGx::RemoveNameRes(const std::string& name) {
  if (!mPersistentVersion.Remove(name))
    LogInfo("资源不存在");
  else if (WriteToPersistent())
    DeleteDownloads({name});
}
