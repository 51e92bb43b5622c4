#include "startup/version_gate.h"

#include <filesystem>

#include "base/files/file_util.h"
#include "base/numbers.h"
#include "engine/folders.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "startup/game_launcher.h"
#include "startup/resource_list.h"
#include "startup/version_file.h"

namespace {

std::int32_t Number(const char* what, const std::string& text) {
  if (const auto number = ParseNumber<std::int32_t>(text)) return *number;
  throw std::invalid_argument(std::string(what) + " is no number: " + text);
}

FileItems ReadList(const std::string& path) {
  const bool exists = FileUtil::FileIsExit(path);
  const std::string text = exists ? FileUtil::ReadFile(path) : "";
  if (!exists) LogError("File not found: " + path);
  if (text.empty()) {
    LogError("可写缓存目录不存在 " + path);
    return {};
  }
  FileItems items = ParseXZFilesToData(text);
  LogError("读取可写目录数量 " + std::to_string(items.Size()));
  return items;
}

// Deletes the downloads for which `isOld` returns true. Writes the list last, in case the program is interrupted.
template <class Test>
void Clear(Test isOld) {
  const std::string folder = GameLauncher::GetAssetBundlePathDir(), listPath = folder + "files.txt";
  FileItems kept;
  for (const auto& [name, item] : ReadList(listPath)) {
    if (!isOld(item))
      kept.Add(name, item);
    else
      FileUtil::DeleteFile(folder + name);
  }
  if (!ReplaceFile(listPath, ListText(kept, ListFields::WithoutCrc))) throw IoError(listPath + " cannot be written");
  FileUtil::DeleteFile(folder + "serverCacheFiles.txt");
  Preferences::SetText("gamesdk_gxGameInfoLastVersion", "");
  Preferences::SetText("gamesdk_gxGameInfoUrl", "");
  Preferences::Save();
}

}  // namespace

void GameLauncher::deletAllFile() {
  Clear([](const FileItem&) { return true; });
}

void GameLauncher::deleteTypeFile() {
  Clear([](const FileItem& item) {
    return item.Type == "0" || std::ranges::find(firstTypeList, item.Type) != firstTypeList.end();
  });
}

void CheckVersion(const std::string& gameId, const std::string& shippedVersion) {
  const std::int32_t id = Number("gameId", gameId), shipped = Number("gameVersion", shippedVersion);
  VersionFile::InitializeLocalGameVersion(id, shippedVersion);
  const auto cached = NumberOr<std::int32_t>(VersionFile::LoadLocalGameVersion(id));
  LogInfo("本地版本： " + std::to_string(shipped) + "  缓存版本：" + std::to_string(cached));
  if (shipped <= cached) return;

  const std::string folder = GameLauncher::GetAssetBundlePathDir();
  LogInfo("清理资源------==========" + folder);
  try {
    if (GameLauncher::isTypeDelete || cached >= GameLauncher::removeTagGameVersion)
      GameLauncher::deleteTypeFile();
    else
      GameLauncher::deletAllFile();
  } catch (const std::runtime_error& failure) {
    LogError(std::string("Clearing failed: ") + failure.what());
    if (FileUtil::DirectoryIsExit(folder)) return;  // the version isn't saved, so that the next start tries again
  }
  // Saves the version after clearing. If the program is interrupted before, the next start clears the downloads again.
  VersionFile::UpdateLocalGameVersion(id, std::to_string(shipped));
}
