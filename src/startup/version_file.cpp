#include "startup/version_file.h"

#include "base/files/file_util.h"
#include "base/res_path.h"
#include "engine/folders.h"
#include "engine/log.h"

namespace {

std::string PathOf(std::int32_t gameId) {
  return AssetDataDefine::PersistentDataPath() + "/builtGame/" + std::to_string(gameId) + "/" +
         std::string(VersionFile::GAME_VERSION);
}

// Replaces the whole file in one step. So an interruption can't leave a file with only a part of the version.
void Write(const std::string& path, const std::string& version) {
  Files::MakeFolderOf(path);
  if (!ReplaceFile(path, version)) throw IoError(path + " cannot be written");
}

}  // namespace

void VersionFile::InitializeLocalGameVersion(std::int32_t gameId, const std::string& gameVersion) {
  try {
    if (const std::string path = PathOf(gameId); !FileUtil::FileIsExit(path)) Write(path, gameVersion);
  } catch (const IoError& failure) {
    LogError(std::string("Failed to initialize") + failure.what());
  }
}

std::string VersionFile::LoadLocalGameVersion(std::int32_t gameId) {
  try {
    if (const std::string path = PathOf(gameId); FileUtil::FileIsExit(path)) return FileUtil::ReadFile(path);
  } catch (const std::runtime_error& failure) {
    LogError(std::string("Failed to LoadLocalGameVersion") + failure.what());
  }
  return "0";
}

std::string VersionFile::UpdateLocalGameVersion(std::int32_t gameId, const std::string& gameVersion) {
  try {
    Write(PathOf(gameId), gameVersion);
  } catch (const IoError& failure) {
    LogError(std::string("Failed to UpdateLocalGameVersion") + failure.what());
  }
  return gameVersion;
}
