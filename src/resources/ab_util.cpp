#include "resources/ab_util.h"

#include "base/coroutines.h"
#include "base/main_thread.h"
#include "base/res_path.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "resources/base_file_util.h"
#include "startup/base_vexo_game_plat.h"
#include "startup/game_launcher.h"
#include "startup/report.h"

namespace {

constexpr const char* kList = "files.txt";

struct Copies {
  int started = 0, ended = 0, arrived = 0;
};

// Copies a file to a temporary name, and then renames the copy. So an interruption can't leave an incomplete file.
void CopyOne(const std::string& source, const std::string& target, std::shared_ptr<Copies> copies) {
  const std::string next = target + ".new";
  LogInfo("正在解包文件:>" + source);
  ++copies->started;
  BaseFileUtil::Instance().CopyAsyn(source, next, {}, [=](const WebRequest* request) {
    ++copies->ended;
    if (request && !request->Failed() && FileUtil::MoveTo(next, target)) ++copies->arrived;
  });
}

std::string Source() { return ABUtil::GetStreamingDir(BaseVexoGamePlat::GetInstance().GameId); }

// Copies the files, then writes the list of them. If a file can't be copied, throws IoError and doesn't write the list.
Task<> Extract(FileItems files, std::string list) {
  constexpr int kMaxParallel = 16;
  const std::string source = Source(), target = ABUtil::GetPersistentDir();
  const auto copies = std::make_shared<Copies>();
  for (const auto& [name, item] : files) {
    co_await Until([copies] { return copies->started - copies->ended < kMaxParallel; });
    Files::MakeFolderOf(target + name);
    CopyOne(source + name, target + name, copies);
  }
  co_await Until([copies] { return copies->started == copies->ended; });
  Files::MakeFolder(target);
  if (copies->arrived < copies->started || !ReplaceFile(target + kList, list))
    throw IoError("Not all of the shipped files were copied");
}

Task<std::string> ReadShippedList() {
  const WebRequestRef list = Web::Get(Source() + kList);
  co_await *list;
  if (list->Failed()) throw IoError("The list of the shipped files is missing: " + list->Error());
  co_return list->Body();
}

Task<> ExtractAll() {
  const std::string target = ABUtil::GetPersistentDir();
  // Deletes the old bundles. If they are in the same folder as all other saved files of the game, nothing is deleted.
  if (target != AssetDataDefine::PersistentDataPath() + "/") FileUtil::DeleteDire(target, FileUtil::Contents::Delete);
  const std::string list = co_await ReadShippedList();
  co_await Extract(ABExtractResource::ParseXZFilesToData(list), list);
}

Task<> ExtractChanged() {
  FileItems present = ABExtractResource::ParseXZFilesToData(Files::Read(ABUtil::GetPersistentDir() + kList)), changed;
  for (const auto& [name, item] : ABExtractResource::ParseXZFilesToData(co_await ReadShippedList())) {
    const FileItem* known = present.Find(name);
    if (known && known->MD5 == item.MD5) continue;
    changed.Add(name, item);
    present.Set(name, item);
  }
  if (!changed.Empty()) co_await Extract(std::move(changed), ListText(present));
}

Task<> Run(Task<> (*extraction)(), ABExtractResource::Action action) {
  try {
    co_await extraction();
  } catch (const IoError& failure) {
    LogError(failure.what());
  }
  if (action) action();
}

bool HasList() { return FileUtil::FileIsExit(ABUtil::GetPersistentDir() + kList); }

}  // namespace

std::string ABUtil::GetPersistentDir() { return GameLauncher::GetAssetBundlePathDir(); }
std::string ABUtil::GetStreamingRealDir() { return GameLauncher::GetAssetBundleSteamAssetPathDir(); }
std::string ABUtil::AppContentPath() { return AssetDataDefine::WwwStreamAssetsPath() + "/"; }
std::string ABUtil::GetStreamingDir(std::int32_t gameId) {
  return gameId == -1 ? AppContentPath() : AppContentPath() + std::to_string(gameId) + "/";
}
std::string ABUtil::DataPath() {
  if (_dataPath.empty()) _dataPath = GetDefDataPath();
  return _dataPath;
}
std::string ABUtil::GetDefDataPath() { return AssetDataDefine::PersistentDataPath() + "/" + AppName + "/"; }

FileItems ABExtractResource::ParseXZFilesToData(const std::string& filesText) {
  return ::ParseXZFilesToData(filesText, [&](int line) {
    Common::ChildThreadCall([event = "ParseXZFilesToData error " + std::to_string(line), filesText] {
      Report::SendCustomEvent(event, filesText, 0);
    });
  });
}

void ABExtractResource::CheckExtractResource(Action action) {
  if (!HasList())
    OnExtractResource(std::move(action));
  else if (action)
    action();
}

void ABExtractResource::OnExtractResource(Action action) {
  CoroutineManager::Instance().StartHandler([=] { return Run(ExtractAll, action); });
}

void ABExtractResource::CheckPresentResource(Action action) {
  if (HasList())
    CoroutineManager::Instance().StartHandler([=] { return Run(ExtractChanged, action); });
  else if (action)
    action();
}
